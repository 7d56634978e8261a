namespace Gridwise.AppFrame;

/// <summary>Named values that set how the game behaves.</summary>
public static partial class GameConfigData
{
    public static int GetInt(string name, int otherwise) => otherwise;
}
