namespace Gridwise.Ui.Popups;

/// <summary>One display of a popup: its data and the player's answer, which a routine can wait for.</summary>
public sealed class Popup(PopupController.WhichPopup type)
{
    public PopupController.WhichPopup type { get; } = type;

    /// <summary>The last button that was pressed.</summary>
    public PopupButton Answer { get; private set; }

    /// <summary>A value that belongs to the button, such as a price or a page number.</summary>
    public int AnswerData { get; private set; }

    public bool IsOpen { get; internal set; }

    /// <summary>Whether the popup is a page that the player has opened on purpose. It then opens and closes with a quiet sound of paper.</summary>
    public bool IsPage { get; init; }

    public PopupHandler? popupHandler { get; set; }

    /// <summary>Whether the reward is credited automatically when the popup has opened.</summary>
    public bool reward_autoTrigger { get; init; } = true;

    public int reward_AmountCoin { get; init; }
    public int reward_AmountToken { get; init; }

    /// <summary>A price, or the missing amount.</summary>
    public int cost { get; init; }

    public PuzzleType puzzleType { get; init; }
    public int puzzleSubType { get; init; }
    public int puzzleID { get; init; }

    /// <summary>Whether the player has earned the missing tokens by watching an advert.</summary>
    public bool toppedUp { get; set; }

    /// <summary>Waits for the next button, or until the popup closes without one. <see cref="Answer"/> is then None.</summary>
    public Wait NextAnswer()
    {
        Answer = PopupButton.None;
        return Wait.Until(() => Answer != PopupButton.None || !IsOpen);
    }

    /// <summary>Waits until the popup has closed, whatever the answer.</summary>
    public Wait Closed => Wait.While(() => IsOpen);

    internal void Report(PopupButton button, int data) => (Answer, AnswerData) = (button, data);
}
