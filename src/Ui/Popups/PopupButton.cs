namespace Gridwise.Ui.Popups;

/// <summary>The possible answers to a popup.</summary>
public enum PopupButton
{
    /// <summary>No answer yet, or the popup has closed without one.</summary>
    None,
    Yes,
    No,
    Cancel,
    Continue,
    Play,

    /// <summary>A difficulty. The answer's data is its price.</summary>
    Easy,
    Medium,
    Hard,

    /// <summary>A page of an issue. The answer's data is its number.</summary>
    SelectPage,
    ShowStore_Tokens,
    ShowStore_Coins,

    /// <summary>The player has cancelled the advert that would have opened a puzzle.</summary>
    FreeVideoFailed,
}
