namespace Gridwise.Pages;

/// <summary>The look of the daily extra: title, text, and the answer once it is known.</summary>
public sealed class SnippetFace : Component
{
    private const float RowWidth = 606, CellHeight = 84, CellWidth = 59, CellGap = 9;

    private SnippetType type;
    private string question = "", answer = "";

    // Set by the scene.
    public Text Title { get; set; } = null!;
    public Text Description { get; set; } = null!;
    public Text Answer { get; set; } = null!;
    public Button Button { get; set; } = null!;
    public RawImage Picture { get; set; } = null!;
    public Icon Drawing { get; set; } = null!;

    /// <summary>The letters of a word, each in a cell; a gap is an empty one on a line.</summary>
    public IReadOnlyList<LetterCell> Letters { get; set; } = [];

    public void Show(SnippetType type, byte[]? image, string description, string answer, bool revealed)
    {
        (this.type, question, this.answer) = (type, description, answer);
        Title.Value = type switch
        {
            SnippetType.Anagram => StringTable.Get("snippet_anagram"),
            SnippetType.Dingbat => StringTable.Get("snippet_dingbat"),
            SnippetType.WordOfTheDay => StringTable.Get("snippet_word"),
            SnippetType.Riddle => StringTable.Get("snippet_riddle"),
            SnippetType.NumericalSequence => StringTable.Get("snippet_sequence"),
            SnippetType.Question => StringTable.Get("snippet_question"),
            SnippetType.OnThisDay => StringTable.Get("snippet_thisday"),
            SnippetType.MissingLetters => StringTable.Get("snippet_letters"),
            SnippetType.WonderfulWords => StringTable.Get("snippet_words"),
            _ => "",
        };
        Picture.Texture = type == SnippetType.Dingbat && image is { Length: > 0 } ? Texture.FromBytes(image) : null;
        Picture.Node.Active = Picture.Texture is not null;
        Description.Value = type switch
        {
            SnippetType.Anagram => StringTable.Get("snippet_anagram.task"),
            SnippetType.WordOfTheDay => $"<size=60><b>{Text.Escape(description)}</b></size>\n{Text.Escape(answer)}",
            _ => Text.Escape(description),
        };
        Reveal(revealed);
    }

    /// <summary>Shows the answer, or hides it behind the button again.</summary>
    public void Reveal(bool revealed)
    {
        var hasAnswer = type is not (SnippetType.WordOfTheDay or SnippetType.OnThisDay or SnippetType.WonderfulWords or SnippetType.NotAssigned);
        var spelled = type is SnippetType.Anagram or SnippetType.MissingLetters;
        Button.Node.Active = hasAnswer && !revealed;
        Drawing.Node.Active = !revealed || !hasAnswer;
        Answer.Node.Active = hasAnswer && revealed && !spelled;
        Answer.Value = Solution;
        ShowLetters(!spelled ? "" : revealed ? Solution.ToUpperInvariant() : type == SnippetType.Anagram ? question : Solution);
    }

    /// <summary>The answer as it is read; of several offered ones the marked one, with its reason below.</summary>
    private string Solution
    {
        get
        {
            var lines = answer.Split('\r', StringSplitOptions.TrimEntries);
            if (type == SnippetType.MissingLetters) return lines[0];
            if (type is not (SnippetType.Question or SnippetType.NumericalSequence)) return Text.Escape(answer);
            var right = (Array.Find(lines, line => line.StartsWith('=')) ?? "").TrimStart('=').Split(';', 2);
            return right.Length == 2 ? $"{Text.Escape(right[0])}\n<size=32>{Text.Escape(right[1])}</size>" : Text.Escape(right[0]);
        }
    }

    private void ShowLetters(string word)
    {
        var width = Math.Min(CellWidth, (RowWidth + CellGap) / Math.Max(1, word.Length) - CellGap);
        for (var i = 0; i < Letters.Count; i++)
        {
            Letters[i].Node.Active = i < word.Length && word[i] != ' ';
            if (i < word.Length) Letters[i].Show(word[i], i * (width + CellGap), width, CellHeight);
        }
    }
}
