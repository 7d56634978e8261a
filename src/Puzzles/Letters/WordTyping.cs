namespace Gridwise.Puzzles.Letters;

/// <summary>Recognises when a player types a whole word, including the letters that are already there.
/// These must not be entered into the next open cell.</summary>
public sealed class WordTyping
{
    /// <summary>Whether the player has last repeated a letter that was already there, or has passed it over; null if there was none.
    /// If a letter would fit both there and in the next open cell, this decides.</summary>
    public bool? WritesAll { get; private set; }

    /// <summary>The position in the word where the player is typing.</summary>
    public int Place { get; private set; }

    /// <summary>The state before the last letter that wasn't a repetition.</summary>
    private (int Place, bool? WritesAll) before;

    /// <summary>The positions of given letters that the player has passed over with his last one, unless he always does that.</summary>
    private IEnumerable<int> passed = [];

    public void GoTo(int place) => (Place, passed) = (place, []);

    /// <summary>Call this when a letter was taken back. If it was the player's only one, he may type the whole word again.</summary>
    public void TakeBack(int place, bool wasOnlyOne) => GoTo(wasOnlyOne ? 0 : place);

    /// <summary>Whether a typed letter repeats one that is already in the word before the next open cell.
    /// If the letter would also be right there, the player's last behaviour decides.</summary>
    public bool Repeats(char letter, int next, char wanted, Func<int, char> shown)
    {
        // If typing hasn't gone on, the last letter was rejected, and has passed over nothing.
        if (Place > next)
            (Place, WritesAll) = before;
        var repeated = Enumerable.Range(Place, Math.Max(0, next - Place)).FirstOrDefault(place => shown(place) == letter, -1);
        // Whoever writes all letters may have forgotten one, or swapped two.
        if (repeated == Place || repeated > Place && WritesAll == true && letter != wanted)
        {
            (Place, passed) = (repeated + 1, [.. Enumerable.Range(Place, repeated - Place)]);
            if (letter != wanted)
                WritesAll = true;
            return WritesAll == true;
        }
        if (letter != wanted && passed.Any(place => shown(place) == letter))
        {
            (passed, WritesAll) = ([], true);
            return true;
        }
        before = (Place, WritesAll);
        passed = WritesAll == false ? [] : [.. Enumerable.Range(Place, Math.Max(0, next - Place))];
        if (Place < next)
            WritesAll = false;
        Place = next + 1;
        return false;
    }

    /// <summary>The positions of the letters that the player may still type after the word is full.
    /// If he has swapped two letters, the one that he has passed over is the next.</summary>
    public IEnumerable<int> Rest(int length) => passed.Concat(Enumerable.Range(0, length).Skip(Place));

    /// <summary>The position from which the player types a wrong word again after a click on one of its letters: its start, or that letter.
    /// -1 if he does neither.</summary>
    /// <param name="written">What is in the word now. Letters that can't change are small, and the player may leave them out.</param>
    public static int FindStart(string typed, int clicked, string solution, string written)
    {
        if (LastWrong(solution, written) < 0)
            return -1;
        foreach (var start in (int[])[0, clicked])
        {
            var rest = solution[start..];
            var open = string.Concat(rest.Where((_, place) => !char.IsAsciiLetterLower(written[start + place])));
            if (open.Length > 0 && (rest.StartsWith(typed, StringComparison.Ordinal) || open.StartsWith(typed, StringComparison.Ordinal)))
                return start;
        }
        return -1;
    }

    /// <summary>The position of the last wrong letter; -1 if there is none. What comes after it can stay.</summary>
    public static int LastWrong(string solution, string written) =>
        Enumerable.Range(0, written.Length).LastOrDefault(place => char.IsAsciiLetterUpper(written[place]) && written[place] != solution[place], -1);
}
