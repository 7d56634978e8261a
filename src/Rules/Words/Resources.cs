namespace Gridwise.Rules.Words;

/// <summary>The files that are embedded in this assembly.</summary>
internal static class Resources
{
    public static Stream Open(string name) =>
        typeof(Resources).Assembly.GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The rules were built without {name}.");
}
