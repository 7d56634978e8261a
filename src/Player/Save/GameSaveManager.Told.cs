using System.Collections;

namespace Gridwise.Player.Save;

/// <summary>What the save tells of, to whoever shows it.</summary>
public sealed partial class GameSaveManager
{
    public static readonly WorldEvent<PurseChange> PurseChanged = new();

    /// <summary>Seconds until the next free token; 0 for none to wait for.</summary>
    public static readonly WorldEvent<int> FreeTokenComes = new();

    public static readonly WorldEvent<PurseMove> Moved = new();

    /// <summary>Each second of play.</summary>
    public static readonly WorldEvent SecondPassed = new();

    /// <summary>The time of a bonus card is over.</summary>
    public static readonly WorldEvent BoostEnded = new();

    /// <summary>Prices or options are different now.</summary>
    public static readonly WorldEvent<SettingsChanged> OptionsChanged = new();

    /// <summary>Something that the player should hear as soon as he is free: a title, and the words.</summary>
    public static readonly WorldEvent<(string Title, string Text)> Message = new();

    /// <summary>A player's save has been read, and counts.</summary>
    public static readonly WorldEvent Opened = new();

    /// <summary>Another computer's news are being read, see <see cref="CloudSaveManager.Other"/>.</summary>
    public static readonly WorldEvent NewsRead = new();

    /// <summary>They are in the save, with what is different since.</summary>
    public static readonly WorldEvent<SettingsChanged> NewsTaken = new();

    /// <summary>Coins or tokens from another computer have come into the purse.</summary>
    public static readonly WorldEvent PurseCame = new();

    /// <summary>In play, another computer's board of a puzzle has come into the save.</summary>
    public static readonly WorldEvent<(PuzzleType Type, int ID)> PuzzleCame = new();

    public static readonly WorldEvent<(PuzzleType Type, int ID)> PuzzleHidden = new();

    public static readonly WorldEvent<int> IssueHidden = new();

    /// <summary>By its page's date code.</summary>
    public static readonly WorldEvent<int> SnippetHidden = new();

    /// <summary>On another computer; by its page's date code.</summary>
    public static readonly WorldEvent<int> SnippetSolved = new();

    /// <summary>All from one number to another.</summary>
    public static readonly WorldEvent<(int First, int Last)> NoticesRemoved = new();

    /// <summary>The player has gone on with a timed event on another computer.</summary>
    public static readonly WorldEvent<CloudEvent> EventProgressed = new();

    /// <summary>Asks the player which of two saves to keep: in play, or still at the start.</summary>
    public static readonly WorldLocal<Func<bool, IEnumerator>?> AskForSave = new();
}

/// <summary>Which balances are to be shown anew, and whether they count up to it.</summary>
public readonly record struct PurseChange(bool Coins, bool Tokens, bool Animate);

/// <summary>Coins and tokens that come from a place on the screen; without one, they are paid.</summary>
public readonly record struct PurseMove(int Coins, int Tokens, Node? From);
