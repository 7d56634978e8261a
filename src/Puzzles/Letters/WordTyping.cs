namespace Gridwise.Puzzles.Letters;

/// <summary>Recognises when the player types a letter that is already there. It must not be entered elsewhere.
/// Some players type whole words, some leave out what is there, and some begin at the first open cell and type on to the end.
/// So each letter of the word is expected once, in any order: one that is there and wasn't typed yet is a repeat.
/// After a pause, all are expected anew.</summary>
public sealed class WordTyping
{
    /// <summary>The seconds without a key after which the player knows what is there, and may type the word again from its start.</summary>
    private const double Pause = 2;

    /// <summary>The seconds for which a player who types fast may not have seen yet that his word is full.</summary>
    private const double Unseen = 1;

    private enum Fate
    {
        Entered,

        /// <summary>It was already there.</summary>
        Repeated,
        Refused,
    }

    /// <summary>What the player has typed since he began the word, or since his last pause.</summary>
    private readonly List<(char Letter, Fate Fate)> typed = [];

    /// <summary>What was before the first open cell, if the player began there. Null if he may have typed that, too.</summary>
    private string? skipped;

    /// <summary>What the player has left out after his first own letter. Then he repeats nothing else, also if he types a wrong word.
    /// These letters may still come, as he may have swapped two.</summary>
    private string leftOut = "";

    /// <summary>Whether the player has last repeated letters, and not left them out. This can be several words ago.</summary>
    private bool writesAll;

    /// <summary>The last word, until the player begins the next one or pauses.</summary>
    private string full = "";

    /// <summary>When the player last typed a letter or pressed Backspace.</summary>
    private double lastKey;

    /// <summary>When the player must have seen that the last word is full.</summary>
    public double FullSeen { get; private set; }

    /// <summary>The letter that was moved to its place when the player corrected the one that he had swapped it with.
    /// If he types it next, he may only not have seen that, even if he has clicked a cell before.</summary>
    public char SwappedBack { private get; set; }

    /// <summary>Call this when the player has chosen where he types.</summary>
    public void Begin()
    {
        typed.Clear();
        (skipped, leftOut, full) = (null, "", "");
    }

    /// <summary>Call this when a word is full. The player may still type what was already there at its end.</summary>
    public void End(string word, double now) => (full, FullSeen) = (word, now + Unseen);

    /// <summary>Call this first for each typed letter. Whether it only repeats one of the last word, which is full.</summary>
    /// <param name="wanted">The right letter for the cell where typing continues. If the letter could be either, the player's habit decides.</param>
    public bool RepeatsLastWord(char letter, char wanted, double now)
    {
        KeyPressed(now);
        // Whoever has just corrected swapped letters looks at the board. As soon as he must have seen that the word is full, he goes on to the next one.
        if (SwappedBack != '\0' && full != "" && letter == wanted && now >= FullSeen)
            Begin();
        else if (letter == SwappedBack && (letter != wanted || full != ""))
            return true;
        SwappedBack = '\0';
        if (full != "")
        {
            if (leftOut == "" && Expects(letter, full) && (writesAll || letter != wanted))
            {
                Repeat(letter);
                return true;
            }
            Begin();
        }
        // Until it is entered or repeats another one.
        typed.Add((letter, Fate.Refused));
        return false;
    }

    /// <summary>After a pause, forgets what was typed before.</summary>
    private void KeyPressed(double now)
    {
        if (now >= lastKey + Pause)
            Begin();
        lastKey = now;
    }

    /// <summary>Whether a typed letter only repeats one that is already there.</summary>
    /// <param name="before">The letters before the next open cell.</param>
    /// <param name="wanted">The right letter for that cell. It is always entered.</param>
    public bool Repeats(char letter, string before, char wanted)
    {
        if (!Expects(letter, before) || letter == wanted)
            return false;
        Repeat(letter);
        return true;
    }

    /// <summary>Call this when a letter is entered.</summary>
    public void Enter(char letter) => Settle(letter, Fate.Entered);

    private void Repeat(char letter)
    {
        writesAll = true;
        Settle(letter, Fate.Repeated);
    }

    private void Settle(char letter, Fate fate)
    {
        if (typed.LastOrDefault().Fate == Fate.Refused)
            typed.RemoveAt(typed.Count - 1);
        typed.Add((letter, fate));
    }

    /// <summary>Goes back by one letter. False if that wasn't entered, so that nothing has to be removed.</summary>
    public bool TakeBack(double now)
    {
        KeyPressed(now);
        (skipped, leftOut, full) = (null, "", "");
        if (typed.Count == 0)
            return true;
        var last = typed[^1];
        typed.RemoveAt(typed.Count - 1);
        return last.Fate == Fate.Entered;
    }

    /// <summary>Whether the player may type a letter because it is there. If not, he has gone on, which also shows what he has left out.</summary>
    private bool Expects(char letter, string there)
    {
        var left = NotTyped(there);
        if (left.Contains(letter))
            return leftOut == "" || leftOut.Contains(letter);
        if (typed.Exists(static one => one.Fate == Fate.Entered))
        {
            // Whoever writes whole words has only made a slip.
            if (there != "" && left.Contains(there[^1]))
                (leftOut, writesAll) = (writesAll || skipped is null ? "" : left, false);
            return false;
        }
        // Before his first own letter, he may also begin again.
        if (there.Contains(letter))
        {
            Begin();
            return true;
        }
        skipped = left;
        return false;
    }

    /// <summary>The letters that the player could still repeat.</summary>
    private string NotTyped(string there)
    {
        List<char> left = [.. there.Where(char.IsAsciiLetter)];
        foreach (var letter in typed.Where(static one => one.Fate != Fate.Refused).Select(static one => one.Letter).Concat(skipped ?? ""))
            left.Remove(letter);
        return string.Concat(left);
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
