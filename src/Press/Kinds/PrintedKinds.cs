namespace Gridwise.Press.Kinds;

/// <summary>Every kind of puzzle this press can print.</summary>
public static class PrintedKinds
{
    public static IReadOnlyList<PrintedKind> All { get; } =
    [
        .. typeof(PrintedKind).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(PrintedKind)) && !type.IsAbstract)
            .Select(type => (PrintedKind)Activator.CreateInstance(type)!)
            .OrderBy(kind => kind.Type).ThenBy(kind => kind.Name, StringComparer.Ordinal),
    ];

    public static PrintedKind? Find(string name) => All.FirstOrDefault(kind => kind.Name.Equals(name, StringComparison.OrdinalIgnoreCase));
}
