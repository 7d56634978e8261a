namespace Gridwise.Ui.Popups;

/// <summary>One showing of a popup: what it is about, and what the player answers. Whoever asks waits for that in a routine.</summary>
public sealed class Popup(PopupController.WhichPopup type)
{
    public PopupController.WhichPopup type { get; } = type;

    /// <summary>The button that was pressed last.</summary>
    public PopupButton Answer { get; private set; }

    /// <summary>What belongs to the button: a price, or a page.</summary>
    public int AnswerData { get; private set; }

    public bool IsOpen { get; internal set; }

    /// <summary>A page of the magazine's own that the player asked for: it comes and goes like paper, with no fanfare.</summary>
    public bool IsPage { get; init; }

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

    /// <summary>A show has brought the tokens that were missing.</summary>
    public bool toppedUp { get; set; }

    /// <summary>Waits for the next button, or for the end without one: then <see cref="Answer"/> is None.</summary>
    public Wait NextAnswer()
    {
        Answer = PopupButton.None;
        return Wait.Until(() => Answer != PopupButton.None || !IsOpen);
    }

    /// <summary>Waits until the popup has gone, whatever the answer.</summary>
    public Wait Closed => Wait.While(() => IsOpen);

    internal void Report(PopupButton button, int data) => (Answer, AnswerData) = (button, data);
}
