namespace Gridwise.Quiz;

/// <summary>The small daily extra of a page, in a tile of its own. A solved one shows its answer.</summary>
public sealed class DailySnippet : Component
{
    private PuzzleOnAPage? slot;

    // Set by the scene.
    public SnippetPanel Panel { get; set; } = null!;
    public Tween fader { get; set; } = null!;

    /// <summary>The date code of its page, by which the player's save knows it.</summary>
    public int SnippetDate { get; private set; }

    public void Show(PuzzleOnAPage place, int date)
    {
        slot = place;
        SnippetDate = date;
        fader.Set(true);
        UpdatePosition();
        PuzzleDataManager.instance!.ImportSnippet(place.ID, out var type, out var image, out var description, out var answer);
        Panel.Setup((SnippetType)type, GameSaveManager.HasShownSnippet(date), image, description, answer);
        Node.Active = true;
    }

    public void UpdatePosition()
    {
        if (slot is { } place) DailyPageScreen.Grid.Place(Rect, place.getPosition() / 10, place.getPosition() % 10, 2, 1);
    }

    public void Hide()
    {
        slot = null;
        Node.Active = false;
    }

    public void FadeIn() => fader.Open();

    public void FadeOut() => fader.Close();

    /// <summary>Counts it as solved, and shows the answer.</summary>
    public void Reveal()
    {
        if (slot is null) return;
        GameSaveManager.ShownSnippet(SnippetDate);
        Panel.Reveal();
    }

    public void Unreveal()
    {
        if (slot is null) return;
        GameSaveManager.UnshownSnippet(SnippetDate);
        Panel.Unreveal();
    }
}
