using System.Collections;

namespace Gridwise.Player.Save;

/// <summary>Events raised by the save, for the screens and features that depend on it.</summary>
public sealed partial class GameSaveManager
{
    public static readonly WorldEvent<PurseChange> PurseChanged = new();

    /// <summary>The seconds until the next free token; 0 if none is due.</summary>
    public static readonly WorldEvent<int> FreeTokenComes = new();

    public static readonly WorldEvent<PurseMove> Moved = new();

    /// <summary>Raised each second while the game is played.</summary>
    public static readonly WorldEvent SecondPassed = new();

    /// <summary>The effect of a bonus card has ended.</summary>
    public static readonly WorldEvent BoostEnded = new();

    /// <summary>Prices or options have changed.</summary>
    public static readonly WorldEvent<SettingsChanged> OptionsChanged = new();

    /// <summary>A message for the player, with title and text, to be shown as soon as no other popup is open.</summary>
    public static readonly WorldEvent<(string Title, string Text)> Message = new();

    /// <summary>A save was opened, and its values are final.</summary>
    public static readonly WorldEvent Opened = new();

    /// <summary>Another computer's values are being read; see <see cref="CloudSaveManager.Other"/>.</summary>
    public static readonly WorldEvent NewsRead = new();

    /// <summary>Another computer's values were merged. Tells what has changed.</summary>
    public static readonly WorldEvent<SettingsChanged> NewsTaken = new();

    /// <summary>Coins or tokens from another computer were added to the balances.</summary>
    public static readonly WorldEvent PurseCame = new();

    /// <summary>During play, a puzzle's progress has arrived from another computer.</summary>
    public static readonly WorldEvent<(PuzzleType Type, int ID)> PuzzleCame = new();

    public static readonly WorldEvent<(PuzzleType Type, int ID)> PuzzleHidden = new();

    public static readonly WorldEvent<int> IssueHidden = new();

    /// <summary>The snippet's date code.</summary>
    public static readonly WorldEvent<int> SnippetHidden = new();

    /// <summary>A snippet was solved on another computer. Its date code.</summary>
    public static readonly WorldEvent<int> SnippetSolved = new();

    /// <summary>All notices in this range of ids were removed.</summary>
    public static readonly WorldEvent<(int First, int Last)> NoticesRemoved = new();

    /// <summary>The player has made progress in a timed event on another computer.</summary>
    public static readonly WorldEvent<CloudEvent> EventProgressed = new();

    /// <summary>Asks the player which of two saves to keep.</summary>
    public static readonly WorldLocal<Func<IEnumerator>?> AskForSave = new();
}

/// <summary>Which balances have changed, and whether the change is animated.</summary>
public readonly record struct PurseChange(bool Coins, bool Tokens, bool Animate);

/// <summary>Coins and tokens that fly to the balance from a place on screen, or were spent if there is no such place.</summary>
public readonly record struct PurseMove(int Coins, int Tokens, Node? From);
