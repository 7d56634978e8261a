namespace Gridwise.Games.Framework;

/// <summary>A cell or clue that a board paints itself.</summary>
public interface IBoardPart
{
    /// <summary>Lives through one frame; true when it looks different after it.</summary>
    bool Step(float frameTime);
}
