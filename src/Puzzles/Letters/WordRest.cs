namespace Gridwise.Puzzles.Letters;

/// <summary>Recognises the last letters of a word if the player types them although they were already there.
/// As the word is full before them, they must not be entered into the next one.</summary>
public sealed class WordRest
{
    private bool writesAll = true;
    private string letters = "";

    /// <summary>When the player must have seen that the word is full.</summary>
    public double Ends { get; private set; }

    /// <summary>Call this when a typed letter has completed a word.</summary>
    /// <param name="rest">The letters that the player may still type.</param>
    public void Expect(WordTyping hand, IEnumerable<char> rest, double ends)
    {
        writesAll = hand.WritesAll ?? writesAll;
        (letters, Ends) = (string.Concat(rest), ends);
    }

    public void Forget() => letters = "";

    /// <summary>Whether a typed letter belongs to the full word.</summary>
    /// <param name="wantedNext">The right letter for the cell where typing continues.</param>
    public bool Takes(char letter, char wantedNext, double now)
    {
        if (letters.Length == 0 || now >= Ends)
            return false;
        var repeats = letters[0] == letter;
        // If the letter would also be right in the next word, the player's last behaviour decides.
        if (!repeats || letter != wantedNext)
            writesAll = repeats;
        var isRest = repeats && writesAll;
        letters = isRest ? letters[1..] : "";
        return isRest;
    }
}
