using Gridwise.Rules.Words;

namespace Gridwise.Games.Crossword;

/// <summary>All clues, to be read and pressed in the place of the keys: while no word is chosen, and whenever the player looks them up.</summary>
public sealed class ClueSheet : Component
{
    /// <summary>Above and below the words of a line.</summary>
    public const float Padding = 9;

    private readonly List<(WordRun Word, ScrollView List, ClueLine Line)> lines = [];
    private PuzzleData_Crossword? shown;

    // Set by the scene.
    public ScrollView Across { get; set; } = null!;
    public ScrollView Down { get; set; } = null!;

    /// <summary>Makes an empty line that does this when it is pressed.</summary>
    public Func<Node, Action, ClueLine> NewLine { get; set; } = null!;

    /// <summary>A clue was pressed: its number, and whether its word runs across.</summary>
    public event Action<int, bool>? Pressed;

    /// <summary>Strikes out what is solved, and marks the clue for which the next letter is meant.</summary>
    public void Show(PuzzleData_Crossword model, WordRun? next)
    {
        if (shown != model)
        {
            shown = model;
            lines.Clear();
            Fill(model, Across, model.acrossClues, true);
            Fill(model, Down, model.downClues, false);
        }
        foreach (var (word, list, line) in lines)
        {
            line.Show(model.IsWordCorrect(word), word == next);
            if (word == next) list.Reveal(line.Node, line.Rect.Height, Node.ActiveInTree ? Theme.PanelTime : 0);
        }
    }

    private void Fill(PuzzleData_Crossword model, ScrollView list, IEnumerable<PuzzleData_Crossword.Clue> clues, bool across)
    {
        var (content, top) = (list.Content!, 0f);
        content.DestroyChildren();
        foreach (var clue in clues)
        {
            if (model.WordOf(clue, across) is not { } word) continue;
            var line = NewLine(content, () => Pressed?.Invoke(clue.number, across));
            line.Write(clue.number, $"{clue.text} {clue.letters}", Padding);
            line.Rect.Place(0, top, content.Rect.Width, line.Rect.Height);
            top += line.Rect.Height;
            lines.Add((word, list, line));
        }
        content.Rect.Height = top;
        list.ScrollTo(default, 0);
    }
}
