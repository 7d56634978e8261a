using System.Numerics;

namespace Gridwise.Quiz;

/// <summary>The content of the daily extra's tile: title, text, and the answer once it is known.</summary>
public sealed class SnippetPanel : Component
{
    private const float RowWidth = 606;
    private const float CellHeight = 76;
    private const float CellWidth = 59;
    private const float CellGap = 9;
    private const char LineEnd = '\r';

    private SnippetType type;
    private string question = "";
    private string answer = "";

    // Set by the scene.
    public required Text Title { get; init; }
    public required Text Description { get; init; }
    public required Text Answer { get; init; }
    public required Button PlayButton { get; init; }
    public required Button AnswerButton { get; init; }
    public required RawImage Picture { get; init; }
    public required Icon Drawing { get; init; }

    /// <summary>The cells for the letters of a word, including the missing ones.</summary>
    public IReadOnlyList<LetterCell> Letters { get; set; } = [];

    private bool IsPlayable => type is SnippetType.Anagram or SnippetType.NumericalSequence or SnippetType.Question or SnippetType.MissingLetters;

    private bool HasAnswer => IsPlayable || type is SnippetType.Dingbat or SnippetType.Riddle;

    /// <summary>Reads the correct answer from the list of answers, with its explanation.</summary>
    public static (string Answer, string Reason) ReadRightAnswer(string answers)
    {
        var marked = Array.Find(answers.Split(LineEnd, StringSplitOptions.TrimEntries), static line => line.StartsWith('='));
        var parts = (marked ?? "=")[1..].Split(';', 2, StringSplitOptions.TrimEntries);
        return (parts[0], parts.Length == 2 ? parts[1] : "");
    }

    public void Setup(SnippetType type, bool revealed, byte[]? image, string description, string answer)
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
        // The text is beside a picture, or above a row of letters.
        var left = Picture.Node.Active ? Picture.Rect.OffsetMax.X + 24 : Title.Rect.OffsetMin.X;
        Description.Rect.OffsetMin = new Vector2(left, type == SnippetType.MissingLetters ? -162 : -266);
        Answer.Rect.OffsetMin = Answer.Rect.OffsetMin with { X = left };
        Description.Value = type switch
        {
            SnippetType.WordOfTheDay => $"<size=60><b>{Text.Escape(description)}</b></size>\n{Text.Escape(answer)}",
            _ => Text.Escape(description),
        };
        Show(revealed);
    }

    /// <summary>Opens the quiz. If it isn't a quiz, shows the answer.</summary>
    public void Clicked()
    {
        if (DailyPageScreen.instance is not { } page)
            return;
        switch (type)
        {
            case SnippetType.Anagram:
                page.PlaySnippet_Anagram(question, answer);
                break;
            case SnippetType.NumericalSequence:
                page.PlaySnippet_NumericalSequence(question, answer);
                break;
            case SnippetType.Question:
                page.PlaySnippet_Question(question, answer);
                break;
            case SnippetType.MissingLetters:
                page.PlaySnippet_MissingLetters(question, answer);
                break;
            default:
                Sfx.Play("SelectPuzzle");
                page.ShowSnippetAnswer();
                break;
        }
    }

    /// <summary>Opens a quiz, like a click anywhere on a puzzle's tile. The answer to a riddle needs its button, as it would be given away.</summary>
    public void Clicked_Tile()
    {
        if (PlayButton.Node.Active)
            PlayButton.Press();
    }

    public void Reveal() => Show(true);

    public void Unreveal() => Show(false);

    private void Show(bool revealed)
    {
        var spelled = type is SnippetType.Anagram or SnippetType.MissingLetters;
        PlayButton.Node.Active = IsPlayable && !revealed;
        AnswerButton.Node.Active = HasAnswer && !IsPlayable && !revealed;
        Drawing.Node.Active = !Picture.Node.Active && (!revealed || !HasAnswer);
        Picture.Rect.Scale = new Vector2(revealed ? 0.7f : 1);
        Answer.Node.Active = HasAnswer && revealed && !spelled;
        Answer.Value = Solution;
        if (type == SnippetType.Anagram)
            Description.Value = revealed ? $"{Text.Escape(question.ToUpperInvariant())} =" : StringTable.Get("snippet_anagram.task");
        ShowLetters(
            !spelled ? ""
            : revealed ? Solution.ToUpperInvariant()
            : type == SnippetType.Anagram ? question.ToUpperInvariant()
            : Solution
        );
    }

    private string Solution
    {
        get
        {
            if (type == SnippetType.MissingLetters)
                return answer.Split(LineEnd)[0];
            if (type is not (SnippetType.Question or SnippetType.NumericalSequence))
                return Text.Escape(answer);
            var (right, reason) = ReadRightAnswer(answer);
            return reason.Length > 0 ? $"{Text.Escape(right)}\n<size=32>{Text.Escape(reason)}</size>" : Text.Escape(right);
        }
    }

    private void ShowLetters(string word)
    {
        var width = Math.Min(CellWidth, (RowWidth + CellGap) / Math.Max(1, word.Length) - CellGap);
        for (var i = 0; i < Letters.Count; i++)
        {
            Letters[i].Node.Active = i < word.Length && word[i] != ' ';
            if (i < word.Length)
                Letters[i].Show(word[i], i * (width + CellGap), width, CellHeight);
        }
    }
}
