/*
 * Fills one card for every type of daily extra and switches its parts on or off by type and by
 * whether the answer is out. Show stores the type and both texts, then ends in Reveal, which can
 * also be called alone later because it works from those stored values. Reveal takes the readable
 * answer from Solution and hands spelled types to ShowLetters.
 */
namespace Gridwise.Games.Framework;

/// <summary>The look of the daily extra: title, text, and the answer once it is known.</summary>
public sealed class SnippetFace : Component
{
    private const float RowWidth = 606, CellHeight = 84, CellWidth = 59, CellGap = 9;

    private DailySnippet.snippet_type type;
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

    public void Show(DailySnippet.snippet_type type, byte[]? image, string description, string answer, bool revealed)
    {
        (this.type, question, this.answer) = (type, description, answer);
        Title.Value = type switch
        {
            DailySnippet.snippet_type.Anagram => "Anagram",
            DailySnippet.snippet_type.Dingbat => "Picture Riddle",
            DailySnippet.snippet_type.WordOfTheDay => "Word of the Day",
            DailySnippet.snippet_type.Riddle => "Riddle",
            DailySnippet.snippet_type.NumericalSequence => "What Comes Next?",
            DailySnippet.snippet_type.Question => "Question",
            DailySnippet.snippet_type.OnThisDay => "On This Day",
            DailySnippet.snippet_type.MissingLetters => "Missing Letters",
            DailySnippet.snippet_type.WonderfulWords => "Wonderful Words",
            _ => "",
        };
        Picture.Texture = type == DailySnippet.snippet_type.Dingbat && image is { Length: > 0 } ? Texture.FromBytes(image) : null;
        Picture.Node.Active = Picture.Texture is not null;
        // An anagram's own letters go into the cells, so only the instruction stands here. The
        // word of the day has no reveal, so its answer is printed at once. Content is escaped,
        // since this text carries markup.
        Description.Value = type switch
        {
            DailySnippet.snippet_type.Anagram => "Put these letters in order",
            DailySnippet.snippet_type.WordOfTheDay => $"<size=60><b>{Text.Escape(description)}</b></size>\n{Text.Escape(answer)}",
            _ => Text.Escape(description),
        };
        Reveal(revealed);
    }

    /// <summary>Shows the answer, or hides it behind the button again.</summary>
    public void Reveal(bool revealed)
    {
        // Types without an answer never get the button and keep the drawing even when revealed is
        // true. A revealed riddle loses both and shows its answer as text.
        var hasAnswer = type is not (DailySnippet.snippet_type.WordOfTheDay or DailySnippet.snippet_type.OnThisDay or DailySnippet.snippet_type.WonderfulWords or DailySnippet.snippet_type.NotAssigned);
        var spelled = type is DailySnippet.snippet_type.Anagram or DailySnippet.snippet_type.MissingLetters;
        Button.Node.Active = hasAnswer && !revealed;
        Drawing.Node.Active = !revealed || !hasAnswer;
        Answer.Node.Active = hasAnswer && revealed && !spelled;
        Answer.Value = Solution;
        // An empty word turns all cells off. Before the reveal, missing letters pass in their
        // stored casing; after it, in capitals.
        ShowLetters(!spelled ? "" : revealed ? Solution.ToUpperInvariant() : type == DailySnippet.snippet_type.Anagram ? question : Solution);
    }

    /// <summary>The answer as it is read; of several offered ones the marked one, with its reason below.</summary>
    private string Solution
    {
        get
        {
            var lines = answer.Split('\r', StringSplitOptions.TrimEntries);
            if (type == DailySnippet.snippet_type.MissingLetters) return lines[0];
            if (type is not (DailySnippet.snippet_type.Question or DailySnippet.snippet_type.NumericalSequence)) return Text.Escape(answer);
            // The marked line starts with '='. From "=42;Add six" come "42" and, smaller below it,
            // "Add six"; further semicolons stay in the reason. Without a marked line the result
            // is empty.
            var right = (Array.Find(lines, line => line.StartsWith('=')) ?? "").TrimStart('=').Split(';', 2);
            return right.Length == 2 ? $"{Text.Escape(right[0])}\n<size=32>{Text.Escape(right[1])}</size>" : Text.Escape(right[0]);
        }
    }

    private void ShowLetters(string word)
    {
        // Cells and the gaps between them must fit the row: ten letters get 615 / 10 - 9 = 52.5
        // each, while nine would get 59.3 and are held at 59.
        var width = Math.Min(CellWidth, (RowWidth + CellGap) / Math.Max(1, word.Length) - CellGap);
        for (var i = 0; i < Letters.Count; i++)
        {
            // A space keeps its place in the row but shows no cell.
            Letters[i].Node.Active = i < word.Length && word[i] != ' ';
            if (i < word.Length) Letters[i].Show(word[i], i * (width + CellGap), width, CellHeight);
        }
    }
}
