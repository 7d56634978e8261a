namespace Gridwise.Player.Save;

/// <summary>Base class for a small record that a feature stores in the player's save. Its public fields are stored by name.</summary>
public abstract class GameSaveObject;

/// <summary>Base class for a record that can't be merged: on all of the player's computers, the last write wins.</summary>
public abstract class SharedSaveObject : GameSaveObject;
