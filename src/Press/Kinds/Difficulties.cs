namespace Gridwise.Press.Kinds;

/// <summary>Converts a puzzle's hardness to one of three difficulties.</summary>
public static class Difficulties
{
    private static readonly string[] names = ["easy", "medium", "hard"];

    /// <summary>From 0 (easy) to 2 (hard).</summary>
    public static int Class(double hardness) => Math.Clamp((int)(hardness * 3), 0, 2);

    public static string Name(double hardness) => names[Class(hardness)];
}
