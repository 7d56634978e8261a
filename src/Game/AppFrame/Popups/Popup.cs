namespace Gridwise.AppFrame;

/// <summary>One showing of a popup: what it is about, and who wants to know the answer.</summary>
public sealed class Popup(PopupController.WhichPopup type, Node? owner)
{
    public PopupController.WhichPopup type { get; } = type;

    /// <summary>Hears of the pressed button; null when nobody does.</summary>
    public Node? owner { get; } = owner;

    public PopupHandler? popupHandler { get; set; }

    /// <summary>The reward is credited as soon as the popup stands open.</summary>
    public bool reward_autoTrigger { get; init; } = true;

    public int reward_AmountCoin { get; init; }
    public int reward_AmountToken { get; init; }

    /// <summary>A price, or an amount that is missing.</summary>
    public int cost { get; init; }

    public PuzzleType puzzleType { get; init; }
    public int puzzleSubType { get; init; }
    public int puzzleID { get; init; }
}
