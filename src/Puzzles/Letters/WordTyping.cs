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

    /// <summary>The positions of letters that the player has passed over with his last one. If he has swapped two, he types them next.
    /// Empty if he always leaves out what is there.</summary>
    private List<int> passed = [];

    public void GoTo(int place) => (Place, passed) = (place, []);

    /// <summary>Call this when a letter was taken back. If it was the player's only one, he may type the whole word again.</summary>
    public void TakeBack(int place, bool wasOnlyOne) => GoTo(wasOnlyOne ? 0 : place);

    /// <summary>Whether a typed letter repeats one that is already in the word before the next open cell.
    /// If the letter would also be right there, the player's last behaviour decides.</summary>
    public bool Repeats(char letter, int next, char wanted, Func<int, char> shown)
    {
        List<int> ahead = [.. Enumerable.Range(Place, Math.Max(0, next - Place))];
        // He may also have swapped two letters, or forgotten one.
        var others = WritesAll == false ? passed : [.. passed, .. ahead];
        var repeated =
            ahead.Count > 0 && shown(Place) == letter ? Place
            : letter == wanted ? -1
            : others.FirstOrDefault(place => shown(place) == letter, -1);
        if (repeated >= 0)
        {
            Place = Math.Max(Place, repeated + 1);
            passed = others.FindAll(place => place < Place && place != repeated);
            if (letter != wanted)
                WritesAll = true;
            return WritesAll == true;
        }
        passed = WritesAll == false ? [] : ahead;
        if (ahead.Count > 0)
            WritesAll = false;
        Place = next + 1;
        return false;
    }

    /// <summary>The positions of the letters that the player may still type after the word is full.
    /// If he has swapped two letters, the one that he has passed over is the next.</summary>
    public IEnumerable<int> Rest(int length) => passed.Concat(Enumerable.Range(0, length).Skip(Place));

    /// <summary>The part of a wrong word that the player types again after a click on one of its letters. It begins with the word, or with that letter.
    /// What comes after the last wrong letter can stay. Null if he does neither.</summary>
    /// <param name="written">What is in the word now. Letters that can't change are small, and the player may leave them out.</param>
    public static (int Start, int End)? FindPart(string typed, int clicked, string solution, string written)
    {
        var lastWrong = Enumerable
            .Range(0, written.Length)
            .LastOrDefault(place => char.IsAsciiLetterUpper(written[place]) && written[place] != solution[place], -1);
        if (lastWrong < 0)
            return null;
        foreach (var start in (int[])[0, clicked])
        {
            var rest = solution[start..];
            var open = string.Concat(rest.Where((_, place) => !char.IsAsciiLetterLower(written[start + place])));
            if (open.Length > 0 && (rest.StartsWith(typed, StringComparison.Ordinal) || open.StartsWith(typed, StringComparison.Ordinal)))
                return (start, Math.Max(clicked, lastWrong));
        }
        return null;
    }
}
