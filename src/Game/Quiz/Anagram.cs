namespace Gridwise.Quiz;

/// <summary>A row of letters that the player rearranges to spell a word.</summary>
public sealed class Anagram : Component
{
    private const float Margin = 48;
    private const float WidestGap = 20;
    private const float WidestLetter = 134;

    /// <summary>The letters in their current order.</summary>
    private readonly List<AnagramLetter> order = [];
    private float firstLeft;
    private float step;

    /// <summary>Set by the scene.</summary>
    public IReadOnlyList<AnagramLetter> Letters { get; set; } = [];

    /// <summary>The solution, in capitals and without blanks.</summary>
    public string Solution { get; private set; } = "";

    public bool TakesInput { get; set; }

    public string Word => string.Concat(order.Select(static letter => letter.Character));

    /// <summary>Raised when the letters spell the word.</summary>
    public event Action? Solved;

    /// <summary>Lays the letters out. If they can't spell the solution, returns false and leaves the row empty.</summary>
    public bool Setup(string startingLetters, string solution)
    {
        var (letters, word) = (Plain(startingLetters), Plain(solution));
        order.Clear();
        foreach (var letter in Letters)
            letter.Hide();
        TakesInput =
            letters.Length > 0 && letters.Length <= Letters.Count && letters.All(char.IsAsciiLetterUpper) && letters.Order().SequenceEqual(word.Order());
        Solution = word;
        if (!TakesInput)
            return false;
        var width = Math.Min(WidestLetter, (Rect.Width - Margin) / letters.Length);
        step = width + Math.Clamp((Rect.Width - Margin - width * letters.Length) / letters.Length, 0, WidestGap);
        firstLeft = (Rect.Width - step * letters.Length + step - width) / 2;
        for (var i = 0; i < letters.Length; i++)
        {
            Letters[i].Setup(letters[i], i, Left(i), width);
            order.Add(Letters[i]);
        }
        return true;
    }

    /// <summary>Restores the initial order of the letters.</summary>
    public void Restart()
    {
        order.Sort(static (one, other) => one.StartLocation.CompareTo(other.StartLocation));
        Arrange(null);
    }

    /// <summary>Moves the other letters to make space for the one being dragged.</summary>
    public void MakeRoom(AnagramLetter letter, float left)
    {
        var target = Math.Clamp((int)MathF.Floor((left - firstLeft) / step + 0.5f), 0, order.Count - 1);
        order.Remove(letter);
        order.Insert(target, letter);
        Arrange(letter);
    }

    /// <summary>Moves a released letter to its place.</summary>
    public void EndSlide(AnagramLetter letter)
    {
        Sfx.Play("SelectLetter");
        var place = order.IndexOf(letter);
        letter.MoveToLocation(place, Left(place), true);
        Check();
    }

    /// <summary>Moves a letter from further right to a place, for a player who types the word.</summary>
    public bool Take(int place, char character)
    {
        var from = order.FindIndex(Math.Min(place, order.Count), letter => letter.Character == character);
        if (from < 0)
            return false;
        Sfx.Play("SelectLetter");
        var letter = order[from];
        order.RemoveAt(from);
        order.Insert(place, letter);
        Arrange(null);
        Check();
        return true;
    }

    public void ShowSolution()
    {
        for (var place = 0; place < order.Count; place++)
        {
            var from = order.FindLastIndex(letter => letter.Character == Solution[place]);
            (order[place], order[from]) = (order[from], order[place]);
        }
        Arrange(null);
    }

    /// <summary>Highlights the letters as correct, and fades them out one after the other.</summary>
    public void Settle(float delay, float step)
    {
        TakesInput = false;
        for (var place = 0; place < order.Count; place++)
            order[place].Settle(delay + step * place);
    }

    private void Check()
    {
        if (Word == Solution)
            Solved?.Invoke();
    }

    private void Arrange(AnagramLetter? held)
    {
        for (var place = 0; place < order.Count; place++)
            if (order[place] != held)
                order[place].MoveToLocation(place, Left(place), false);
    }

    private float Left(int place) => firstLeft + step * place;

    private static string Plain(string letters) => letters.Replace(" ", "").ToUpperInvariant();
}
