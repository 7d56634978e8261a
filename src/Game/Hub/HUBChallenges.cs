namespace Gridwise.Hub;

/// <summary>The suggestions for what to play next, and the cards with bonuses.</summary>
public sealed class HUBChallenges : Component
{
    public void FinalizeSetup() { }

    /// <summary>Shows the tasks as they are now; with animate, they come in one after the other.</summary>
    public void LinkSuggestions(bool animate) { }

    public void UpdateSuggestions() { }
    public void UpdateBonusCards(bool setScrollToStart) { }
    public void UpdateProgressCircle() { }
    public void PuzzleHidden(PuzzleType type, int id) { }
    public void IssueHidden(Issue issue) { }

    /// <summary>Whether a puzzle is one of the suggestions, and the colours of its card.</summary>
    public bool IsPuzzleASuggestion(PuzzleType type, int id, out Color suggestionColor, out Color titleColor)
    {
        suggestionColor = titleColor = default;
        return false;
    }
}
