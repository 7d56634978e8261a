namespace Gridwise.Engine;

/// <summary>A graphic that shows a text, so that objects can be found by their text.</summary>
public interface IShowsText
{
    /// <summary>The text as the player sees it, without tags.</summary>
    string ShownText { get; }
}
