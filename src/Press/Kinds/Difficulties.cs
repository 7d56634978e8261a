namespace Gridwise.Press.Kinds;

/// <summary>The three difficulties that a puzzle's hardness falls into.</summary>
public static class Difficulties
{
    private static readonly string[] names = ["easy", "medium", "hard"];

    /// <summary>0 (gentle) to 2 (demanding).</summary>
    public static int Class(double hardness) => Math.Clamp((int)(hardness * 3), 0, 2);

    public static string Name(double hardness) => names[Class(hardness)];
}
