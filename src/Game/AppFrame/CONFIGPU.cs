namespace Gridwise.AppFrame;

/// <summary>Switches that turn parts of the game on and off by name.</summary>
public static partial class CONFIGPU
{
    public static bool GetBool(string name, bool otherwise) => otherwise;

    public static float GetNumber(string name, float otherwise) => otherwise;
}
