namespace Gridwise.Player.Content;

/// <summary>What the save notes of a puzzle beside its board. The numbers are stored; 0 ends the notes.</summary>
public enum PuzzleNote : byte
{
    /// <summary>The player has paid to hear what is wrong with the board as it stands.</summary>
    ErrorsKnown = 1,

    /// <summary>A word has paid its coins, and doesn't again after a restart.</summary>
    WordPaid,

    /// <summary>A helper has shown a word's last letter.</summary>
    EndShown,

    /// <summary>A helper has explained a line, and its step waits to be drawn.</summary>
    LineExplained,

    /// <summary>The easiest start has marked the first letter of every word. Those that were begun earlier have no marks.</summary>
    StartsMarked,
}
