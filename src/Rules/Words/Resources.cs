namespace Gridwise.Rules.Words;

/// <summary>The files this assembly carries inside it.</summary>
internal static class Resources
{
    public static Stream Open(string name) =>
        typeof(Resources).Assembly.GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The rules were built without {name}.");
}
