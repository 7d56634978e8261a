namespace Gridwise.Player.Save;

/// <summary>A small record that a feature keeps in the player's save: a class with public fields, stored under their names.</summary>
public abstract class GameSaveObject;

/// <summary>One that can't be united: all of the player's computers hold the record that was written last.</summary>
public abstract class SharedSaveObject : GameSaveObject;
