namespace Gridwise.Player.Configuration;

/// <summary>Settings that belong together, as <see cref="GameConfig"/> reads them.</summary>
public abstract class GameConfigObject
{
    /// <summary>All of it has been read.</summary>
    public virtual void Init() { }
}
