namespace Gridwise.Press.Kinds;

/// <summary>Every kind of puzzle this press can print.</summary>
public static class PrintedKinds
{
    public static IReadOnlyList<PrintedKind> All { get; } =
    [
        .. typeof(PrintedKind)
            .Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(PrintedKind)) && !type.IsAbstract)
            .Select(type => (PrintedKind)Activator.CreateInstance(type)!)
            .OrderBy(kind => kind.Type),
    ];

    /// <summary>The kinds that can appear on pages.</summary>
    public static IReadOnlyList<PrintedKind> InPrint { get; } = [.. All.Where(kind => kind.Facts.InPrint)];

    /// <summary>Finds a kind by the name of its icon.</summary>
    public static PrintedKind? Find(string name) => All.FirstOrDefault(kind => kind.Facts.Sign.Equals(name, StringComparison.OrdinalIgnoreCase));
}
