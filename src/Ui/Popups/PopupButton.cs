namespace Gridwise.Ui.Popups;

/// <summary>What the player can answer to a popup.</summary>
public enum PopupButton
{
    /// <summary>The popup has gone without an answer, or waits for one.</summary>
    None,
    Yes,
    No,
    Cancel,
    Continue,
    Play,

    /// <summary>The difficulties, with their price.</summary>
    Easy,
    Medium,
    Hard,

    /// <summary>A page of an issue, with its number.</summary>
    SelectPage,
    ShowStore_Tokens,
    ShowStore_Coins,

    /// <summary>The player has left the show that would have opened a puzzle.</summary>
    FreeVideoFailed,
}
