namespace Gridwise.Engine;

/// <summary>A graphic that shows words, for what looks for an object by them.</summary>
public interface IShowsText
{
    /// <summary>The words as the player reads them, without tags.</summary>
    string ShownText { get; }
}
