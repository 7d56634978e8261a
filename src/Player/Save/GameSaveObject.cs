namespace Gridwise.Player.Save;

/// <summary>A small record that a feature keeps in the player's save: a class with public fields, stored under their names.</summary>
public abstract class GameSaveObject;

/// <summary>A record that can't be merged: the last writer wins on all of the player's computers.</summary>
public abstract class SharedSaveObject : GameSaveObject;
