namespace Gridwise.Save;

/// <summary>The one owner of the player's saved state.</summary>
public sealed partial class GameSaveManager : Component
{
}
