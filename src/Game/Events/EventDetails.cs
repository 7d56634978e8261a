namespace Gridwise.Events;

/// <summary>Shows the story of a finished event again, with its picture or album.</summary>
public sealed class EventDetails : PopupHandler
{
    private const float WholeTurn = -360;

    private PieceEvent? finished;

    // Set by the scene.
    public Text Title { get; set; } = null!;
    public RawImage Picture { get; set; } = null!;
    public Text Description { get; set; } = null!;

    /// <summary>Shown if the event has no picture.</summary>
    public Icon Sign { get; set; } = null!;

    /// <summary>Opens the event's own screen, if there is more to see than a picture.</summary>
    public Button Look { get; set; } = null!;

    public void Show(PuzzleEventAward award)
    {
        (Title.Value, Description.Value) = (Text.Escape(award.Title), Text.Escape(award.Description));
        finished = PuzzleEvents.Instance?.Remember(award);
        Picture.Texture = finished?.Souvenir ?? (award.Image is { Length: > 0 } image ? Texture.FromBytes(image) : null);
        if (Picture.Texture is { } shown)
            Picture.Rect.Width = Picture.Rect.Height * shown.Width / shown.Height;
        Picture.Node.Active = Picture.Texture is not null;
        Sign.Node.Active = Picture.Texture is null;
        Sign.Picture = AwardedEvent.SignOf(award);
        Look.Node.Active = finished is { Souvenir: null };
    }

    /// <summary>The popup turns once while it grows out of its medal, but closes like any other.</summary>
    public override void Appearing() => (Motion.ClosedRotation, Motion.OpenAlpha) = (WholeTurn, 3);

    public override void Closing() => Motion.OpenAlpha = 1;

    public void Clicked_Look()
    {
        Clicked_Exit();
        ScreenTransitions.instance?.playerProgressPanel?.ClickedClose();
        finished?.Play();
    }

    public void Clicked_Exit() => Close(PopupButton.Continue);
}
