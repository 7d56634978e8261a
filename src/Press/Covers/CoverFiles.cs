using SkiaSharp;

namespace Gridwise.Press.Covers;

/// <summary>The pictures and fonts for covers, embedded in the assembly.</summary>
internal static class CoverFiles
{
    public static SKTypeface Title { get; } = SKTypeface.FromStream(Open("Fraunces_700Bold.ttf"));

    public static SKTypeface Text { get; } = SKTypeface.FromStream(Open("Figtree_700Bold.ttf"));

    public static Stream Open(string name) =>
        typeof(CoverFiles).Assembly.GetManifestResourceStream($"covers/{name}") ?? throw new InvalidOperationException($"The press was built without {name}.");
}
