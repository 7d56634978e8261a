namespace Gridwise.Puzzles.Letters;

/// <summary>The keys for a word's letters, always centred. They are in one or two rows on the page, and in one row in the column of the wide sheet.
/// A pad with a fixed number of keys per row keeps its rows there.</summary>
public sealed class LetterKeys : Component, IColumnPart
{
    private const float Gap = 15;
    private const float KeyWidth = 134;

    private string letters = "";
    private int rows = 1;
    private int perRow = 1;
    private int longestRow = 1;
    private bool inColumn;

    public required IReadOnlyList<CrosswordSelectionLetter> Keys { get; init; }

    /// <summary>The height of a single row, the height of each of several rows, and the distance between these.</summary>
    public float SingleHeight { get; set; } = 164;
    public float RowHeight { get; set; } = 116;
    public float RowStep { get; set; } = 128;

    /// <summary>The height of the keys and the font size in the column.</summary>
    public (float Key, float Letter) InColumn { get; set; } = (104, 76);

    /// <summary>On the page, words with more letters than this have two rows.</summary>
    public int MostInRow { get; set; } = 7;

    /// <summary>The number of keys in the puzzle's longest row.
    /// In the column, that row fills the width, so that all words have keys of the same size.</summary>
    public int LongestRow
    {
        get => longestRow;
        set
        {
            if (longestRow == value)
                return;
            longestRow = value;
            Lay();
        }
    }

    public CrosswordSelectionLetter this[int key] => Keys[key];

    /// <summary>Creates the keys, centred on the desk.</summary>
    public static LetterKeys Build<TKey>(Node desk, float top, float height, int most, Action<int> pressed)
        where TKey : CrosswordSelectionLetter, new()
    {
        var row = Node.At("Letters", desk, 0, top, World.Width, height);
        var keys = new CrosswordSelectionLetter[most];
        for (var i = 0; i < most; i++)
        {
            var (node, key) = (Node.At($"Letter {i + 1}", row, 0, 0, KeyWidth, height), i);
            node.Active = false;
            keys[i] = node.Add<TKey>();
            node.Add<Button>(button => (button.TakesFocus, button.Toggles, button.Tints) = (false, true, Tints.Default with { Disabled = Color.White }));
            keys[i].Button.Clicked += () => pressed(key);
        }
        return row.Add(new LetterKeys { Keys = keys });
    }

    /// <summary>Shows a key for each letter, and enables all of them. The first row is the longest.</summary>
    /// <param name="perRow">The number of keys that fill a row. With 0, all rows have about the same number.</param>
    public void Show(string letters, int rows = 1, int perRow = 0)
    {
        (this.letters, this.rows, this.perRow) = (letters, rows, perRow > 0 ? perRow : (letters.Length + rows - 1) / rows);
        for (var i = 0; i < Keys.Count; i++)
        {
            Keys[i].Node.Active = i < letters.Length;
            if (i >= letters.Length)
                continue;
            Keys[i].SelectedLetter = letters[i];
            Keys[i].ButtonInteraction(true);
        }
        Lay();
    }

    public void Hide() => Show("");

    public float LayIn(float width, float height)
    {
        inColumn = true;
        Rect.Width = width;
        Lay();
        return Math.Max(1, (letters.Length + longestRow - 1) / longestRow) * (InColumn.Key + WideDesk.Gap) - WideDesk.Gap;
    }

    public void LayOnPage()
    {
        inColumn = false;
        Lay();
    }

    private void Lay()
    {
        if (inColumn)
        {
            var perRow = Math.Max(1, longestRow);
            var width = (Rect.Width + WideDesk.Gap) / perRow - WideDesk.Gap;
            // The last row of a pad starts on the left, like the others.
            LayRows(perRow, 0, InColumn.Key, InColumn.Key + WideDesk.Gap, width, WideDesk.Gap, InColumn.Letter, Math.Min(perRow, letters.Length));
            return;
        }
        var height = rows == 1 ? SingleHeight : RowHeight;
        LayRows(perRow, (Rect.Height - height - (rows - 1) * RowStep) / 2, height, RowStep, KeyWidth, Gap, height * CrosswordSelectionLetter.LetterShare);
    }

    private void LayRows(int perRow, float top, float height, float step, float width, float gap, float letter, int? inRow = null)
    {
        for (var i = 0; i < letters.Length; i++)
        {
            var row = i / perRow;
            var count = inRow ?? Math.Min(perRow, letters.Length - row * perRow);
            Keys[i].Rect.Place((Rect.Width - count * (width + gap) + gap) / 2 + i % perRow * (width + gap), top + row * step, width, height);
            Keys[i].LetterSize = letter;
        }
    }

    /// <summary>Whether there is a key for this letter, even if it is already in use.</summary>
    public bool Has(char letter) => Keys.Any(key => key.IsActive() && key.SelectedLetter == letter);

    /// <summary>The first key for this letter that can be pressed; -1 if there is none.</summary>
    public int FindFree(char letter)
    {
        for (var i = 0; i < Keys.Count; i++)
            if (Keys[i].IsActive() && Keys[i].isInteractable && Keys[i].SelectedLetter == letter)
                return i;
        return -1;
    }
}
