namespace Gridwise.Engine;

/// <summary>One weight of a typeface, from a font file in the asset folder.</summary>
public sealed class Face
{
    public static readonly Face Figtree700 = new("Figtree_700Bold", 1.25f);
    public static readonly Face Figtree600 = new("Figtree_600SemiBold", 1.25f, Figtree700);
    public static readonly Face Figtree500 = new("Figtree_500Medium", 1.25f, Figtree700);
    public static readonly Face Fraunces700 = new("Fraunces_700Bold", 1.08f);
    public static readonly Face Fraunces600 = new("Fraunces_600SemiBold", 1.08f, Fraunces700);
    public static readonly Face PatrickHand = new("PatrickHand_400Regular", 1.25f);

    /// <param name="file">The font file's name without extension.</param>
    /// <param name="lineHeight">The default line height, as a multiple of the font size.</param>
    /// <param name="bold">The face for bold tags. If null, the letters are thickened.</param>
    public Face(string file, float lineHeight = 1.25f, Face? bold = null)
    {
        File = file;
        LineHeight = lineHeight;
        Bold = bold;
    }

    public string File { get; }

    public float LineHeight { get; }

    public Face? Bold { get; }

    public override string ToString() => File;
}
