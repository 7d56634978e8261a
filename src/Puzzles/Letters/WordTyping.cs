namespace Gridwise.Puzzles.Letters;

/// <summary>Recognises when the player types a letter that is already there. It must not be entered elsewhere.
/// He may type whole words, begin at the first open cell and type on to the end, or leave out what is there.
/// So each letter of the word is expected once, in any order: those that he hasn't typed yet may still be repeated.</summary>
public sealed class WordTyping
{
    private const char Refused = '-';

    /// <summary>The seconds for which a player who types fast may not have seen yet that his word is complete, or what became of a letter.</summary>
    private const double Unseen = 1;

    /// <summary>What the player has typed since he began the word. Letters that were already there are small.</summary>
    private readonly List<char> typed = [];

    /// <summary>What was before the first open cell, if he began there; null if he may also have typed that.</summary>
    private string? skipped;

    /// <summary>The letters that he has left out in the middle of this word, if any. Then he repeats no others, also if he types a wrong word.
    /// These may still come, as he may have swapped two.</summary>
    private string leftOut = "";

    /// <summary>The last word, if it was full before he may have typed all of it.</summary>
    private string full = "";

    /// <summary>Whether he has last typed letters that were already there, and not left them out. This can be several words ago.</summary>
    private bool writesAll;

    /// <summary>When he must have seen what became of his last letter.</summary>
    private double sees;

    /// <summary>When the player must have seen that the last word is full.</summary>
    public double Ends { get; private set; }

    /// <summary>Call this when the player has chosen where he types.</summary>
    public void Begin()
    {
        typed.Clear();
        full = "";
    }

    /// <summary>Call this when a word is full.</summary>
    public void End(string word, double now) => (full, Ends) = (word, now + Unseen);

    /// <summary>Call this first for each typed letter. Whether it still belongs to the last word, which is full.</summary>
    /// <param name="wanted">The right letter for the cell where typing continues. If it is that, too, the player's last behaviour decides.</param>
    public bool EndsWith(char letter, char wanted, double now)
    {
        sees = now + Unseen;
        if (full != "" && leftOut == "" && now < Ends && IsLeft(letter, full) && (writesAll || letter != wanted))
            return Repeat(letter);
        if (full != "")
            Begin();
        typed.Add(Refused);
        return false;
    }

    /// <summary>Whether a typed letter only repeats one that is already there.</summary>
    /// <param name="before">The letters before the next open cell.</param>
    /// <param name="wanted">The right letter for that cell. It is always entered.</param>
    public bool Repeats(char letter, string before, char wanted) => IsLeft(letter, before) && letter != wanted && Repeat(letter);

    private bool Repeat(char letter)
    {
        writesAll = true;
        Enter(char.ToLowerInvariant(letter));
        return true;
    }

    /// <summary>Call this when a letter is entered.</summary>
    public void Enter(char letter)
    {
        if (typed.LastOrDefault() == Refused)
            typed.RemoveAt(typed.Count - 1);
        typed.Add(letter);
    }

    /// <summary>Goes back by one letter. False if that wasn't entered, and the player may not have seen that.</summary>
    public bool TakeBack(double now)
    {
        while (now >= sees && typed.Count > 0 && !char.IsAsciiLetterUpper(typed[^1]))
            typed.RemoveAt(typed.Count - 1);
        (sees, full, leftOut) = (now + Unseen, "", "");
        if (typed.Count == 0)
            return true;
        var last = typed[^1];
        typed.RemoveAt(typed.Count - 1);
        return char.IsAsciiLetterUpper(last);
    }

    /// <summary>Whether a letter is in a word, and the player hasn't typed it yet.</summary>
    private bool IsLeft(char letter, string word)
    {
        // Before his first own letter, he may also begin again.
        var begins = !typed.Exists(char.IsAsciiLetterUpper);
        List<char> left = [.. word.Where(char.IsAsciiLetter)];
        if (begins)
            (skipped, leftOut) = (null, "");
        if (begins && left.Contains(letter))
            return true;
        foreach (var one in typed.Concat(skipped ?? ""))
            left.Remove(char.ToUpperInvariant(one));
        if (left.Contains(letter))
            return leftOut == "" || leftOut.Contains(letter);
        if (begins)
            skipped = string.Concat(left);
        else if (left.Contains(word.LastOrDefault()))
            (writesAll, leftOut) = (false, skipped is null ? "" : string.Concat(left));
        return false;
    }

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
