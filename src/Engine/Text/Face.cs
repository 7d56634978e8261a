namespace Gridwise.Engine;

/// <summary>One weight of a typeface, read from the asset folder's fonts.</summary>
public sealed class Face
{
    public static readonly Face Figtree700 = new("Figtree_700Bold", 1.25f);
    public static readonly Face Figtree600 = new("Figtree_600SemiBold", 1.25f, Figtree700);
    public static readonly Face Figtree500 = new("Figtree_500Medium", 1.25f, Figtree700);
    public static readonly Face Fraunces700 = new("Fraunces_700Bold", 1.08f);
    public static readonly Face Fraunces600 = new("Fraunces_600SemiBold", 1.08f, Fraunces700);
    public static readonly Face PatrickHand = new("PatrickHand_400Regular", 1.25f);

    /// <param name="file">The font file's name without its ending.</param>
    /// <param name="lineHeight">The distance of its lines, in font sizes, where a text asks for none.</param>
    /// <param name="bold">What stands for it inside bold tags; without one it is thickened.</param>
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
