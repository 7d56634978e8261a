namespace Gridwise.Puzzles.Letters;

/// <summary>Follows a player who types a whole word, with the letters that stand in it already: these aren't meant for the cell that waits.</summary>
public sealed class TypingHand
{
    private int place;

    /// <summary>The player has last written a standing letter again, and so does it where the next cell would take it too.</summary>
    private bool writesAll;

    /// <summary>The hand is at this place of the word.</summary>
    public void GoTo(int place) => this.place = place;

    /// <summary>Whether a typed letter only repeats what the word shows before its next open place. If it is wanted there as well, the player's habit decides.</summary>
    public bool Repeats(char letter, int next, char wanted, Func<int, char> shown)
    {
        if (place < next && shown(place) == letter)
        {
            place++;
            return writesAll |= letter != wanted;
        }
        writesAll &= place >= next;
        place = next + 1;
        return false;
    }
}
