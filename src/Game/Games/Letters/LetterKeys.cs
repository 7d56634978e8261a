namespace Gridwise.Games.Letters;

/// <summary>The keys from which a word is written: one or two rows of them, in the middle however many there are.</summary>
public sealed class LetterKeys : Component
{
    private const float Gap = 15;

    /// <summary>Set by the scene.</summary>
    public IReadOnlyList<CrosswordSelectionLetter> Keys { get; set; } = [];

    /// <summary>The height of a single row and of each of several, and from one of these to the next; set by the scene.</summary>
    public float SingleHeight { get; set; } = 164;
    public float RowHeight { get; set; } = 116;
    public float RowStep { get; set; } = 128;

    /// <summary>The row of a word that has more letters is parted in two; set by the scene.</summary>
    public int MostInRow { get; set; } = 7;

    public CrosswordSelectionLetter this[int key] => Keys[key];

    /// <summary>Makes the keys for a scene, in the middle of the desk.</summary>
    public static LetterKeys Build<TKey>(Node desk, float top, float height, int most, Action<int> pressed) where TKey : CrosswordSelectionLetter, new()
    {
        const float keyWidth = 134;
        var row = Node.At("Letters", desk, 0, top, World.Width, height);
        var keys = new CrosswordSelectionLetter[most];
        for (var i = 0; i < most; i++)
        {
            var (node, key) = (Node.At($"Letter {i + 1}", row, 0, 0, keyWidth, height), i);
            node.Active = false;
            keys[i] = node.Add<TKey>();
            keys[i].Button = node.Add<Button>(button => (button.TakesFocus, button.Tints) = (false, Tints.Default with { Disabled = Color.White }));
            keys[i].Button.Clicked += () => pressed(key);
        }
        return row.Add<LetterKeys>(all => all.Keys = keys);
    }

    /// <summary>Shows a key for each letter, the first row the longer one; all can be pressed.</summary>
    /// <param name="perRow">Fills each row with so many before the next one begins; 0 makes the rows about equal.</param>
    public void Show(string letters, int rows = 1, int perRow = 0)
    {
        if (perRow == 0) perRow = (letters.Length + rows - 1) / rows;
        var height = rows == 1 ? SingleHeight : RowHeight;
        var top = (Rect.Height - height - (rows - 1) * RowStep) / 2;
        for (var i = 0; i < Keys.Count; i++)
        {
            var key = Keys[i];
            key.Node.Active = i < letters.Length;
            if (i >= letters.Length) continue;
            var (row, width) = (i / perRow, key.Rect.Width);
            var inRow = Math.Min(perRow, letters.Length - row * perRow);
            key.Rect.Place((Rect.Width - inRow * (width + Gap) + Gap) / 2 + i % perRow * (width + Gap), top + row * RowStep, width, height);
            key.SelectedLetter = letters[i];
            key.ButtonInteraction(true);
        }
    }

    public void Hide() => Show("");

    /// <summary>Whether any key writes a letter, also one that is in use.</summary>
    public bool Has(char letter) => Keys.Any(key => key.IsActive() && key.SelectedLetter == letter);

    /// <summary>The first key of a letter that can be pressed; -1 when there is none.</summary>
    public int FindFree(char letter)
    {
        for (var i = 0; i < Keys.Count; i++)
            if (Keys[i].IsActive() && Keys[i].isInteractable && Keys[i].SelectedLetter == letter) return i;
        return -1;
    }
}
