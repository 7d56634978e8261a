namespace Gridwise.Save;

/// <summary>A small record that a feature keeps in the player's save: a class with public fields, stored under their names.</summary>
public abstract class GameSaveObject;
