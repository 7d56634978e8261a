namespace Gridwise.Player.Configuration;

/// <summary>Base class for a group of settings that <see cref="GameConfig"/> reads.</summary>
public abstract class GameConfigObject
{
    /// <summary>Called after all members have been read.</summary>
    public virtual void Init() { }
}
