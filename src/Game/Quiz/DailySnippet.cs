namespace Gridwise.Quiz;

/// <summary>The tile with the daily extra of a page, such as a quiz or a riddle. Once it is solved, it shows the answer.</summary>
public sealed class DailySnippet : Component
{
    private PuzzleOnAPage? slot;

    public required SnippetPanel Panel { get; init; }
    public required Tween fader { get; init; }
    public required RectTransform Print { get; init; }

    /// <summary>The date code of the page, which identifies the extra in the save.</summary>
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
        if (slot is not { } place)
            return;
        PageGrid.InUse.Place(Rect, place.getPosition() / 10, place.getPosition() % 10, 2, 1);
        Fit(Print, Rect.Width);
    }

    /// <summary>Scales the content of a tile two cells wide to the narrower cells of the wide grid.</summary>
    public static void Fit(RectTransform print, float width)
    {
        const float text = 606;
        const float edge = 24;
        var isClose = PageGrid.InUse.Shape == PageShape.FiveByThree;
        var scale = isClose ? (width - 2 * edge) / text : 1;
        Lay.Scaled(print, isClose ? (width - print.Width * scale) / 2 : 0, 0, print.Width, print.Height, scale);
    }

    public void Hide()
    {
        slot = null;
        Node.Active = false;
    }

    public void FadeIn() => fader.Open();

    public void FadeOut() => fader.Close();

    /// <summary>Marks it as solved, and shows the answer.</summary>
    public void Reveal()
    {
        if (slot is null)
            return;
        GameSaveManager.ShownSnippet(SnippetDate);
        Panel.Reveal();
    }

    public void Unreveal()
    {
        if (slot is null)
            return;
        GameSaveManager.UnshownSnippet(SnippetDate);
        Panel.Unreveal();
    }
}
