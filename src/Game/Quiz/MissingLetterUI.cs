namespace Gridwise.Quiz;

/// <summary>A place in a word with missing letters. It shows a given letter, or one that the player has chosen from the keys.</summary>
public sealed class MissingLetterUI : Component
{
    public const int NoKey = -1;

    public required Panel Ground { get; init; }
    public required Text Shown { get; init; }
    public required Button Button { get; init; }

    /// <summary>The letter in capitals; 0 for none.</summary>
    public char Letter { get; private set; }

    /// <summary>The key from which the letter comes.</summary>
    public int AssignedKey { get; private set; } = NoKey;

    public bool HasAssignedLetter => AssignedKey != NoKey;

    public void SetFixedLetter(char letter) => Show(letter, NoKey, Theme.Ink);

    public void AddLetter(char letter, int key) => Show(letter, key, Theme.Collect);

    public void Clear() => Show('\0', NoKey, Theme.Ink);

    /// <summary>Highlights it as the place for the next letter.</summary>
    public void Select(bool selected) => Ground.Color = selected ? Theme.Chosen : Theme.PaperShade;

    /// <summary>Shows all letters in the same colour once the word is complete.</summary>
    public void Settle() => Shown.Run(Animations.CrossFadeColor(Shown, Theme.Ink, 0.2f));

    private void Show(char letter, int key, Color color)
    {
        Shown.StopRoutines();
        (Letter, AssignedKey) = (letter, key);
        Shown.Value = letter == 0 ? "" : letter.ToString();
        Shown.Color = color;
        Button.Interactable = key != NoKey;
        Select(false);
    }
}
