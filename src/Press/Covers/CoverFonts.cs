using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The fonts of the covers, built into the press.</summary>
internal static class CoverFonts
{
    public static SKTypeface Title { get; } = Load("Fraunces_700Bold.ttf");

    public static SKTypeface Text { get; } = Load("Figtree_700Bold.ttf");

    public static Stream Resource(string name) =>
        typeof(CoverFonts).Assembly.GetManifestResourceStream($"covers/{name}") ?? throw new InvalidOperationException($"The press was built without {name}.");

    private static SKTypeface Load(string name)
    {
        using var stream = Resource(name);
        using var data = SKData.Create(stream);
        return SKTypeface.FromData(data);
    }
}
