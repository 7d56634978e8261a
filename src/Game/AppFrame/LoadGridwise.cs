namespace Gridwise.AppFrame;

/// <summary>Brings the game up, step by step.</summary>
public sealed partial class LoadGridwise : Component
{
    /// <summary>Notes a step of the start-up with its time.</summary>
    public static void Log(string text) => World.Log.Info($"BOOTLOG_{text}");
}
