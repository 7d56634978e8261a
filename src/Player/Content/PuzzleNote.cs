namespace Gridwise.Player.Content;

/// <summary>What the save records about a puzzle besides its board. The numbers are stored; 0 ends the list.</summary>
public enum PuzzleNote : byte
{
    /// <summary>The player has paid to see the errors on the board as it is now.</summary>
    ErrorsKnown = 1,

    /// <summary>Coins were paid for a word, and aren't paid again after a restart.</summary>
    WordPaid,

    /// <summary>A helper has shown the last letter of a word.</summary>
    EndShown,

    /// <summary>A helper has explained a line, but the player hasn't drawn that step yet.</summary>
    LineExplained,

    /// <summary>The easiest start has marked the first letter of every word. Puzzles begun in older versions have no marks.</summary>
    StartsMarked,

    /// <summary>An error that the player has paid to see is still marked. Places from 256 on have a number of their own.</summary>
    ErrorMarked,
    ErrorMarkedFrom256,
}
