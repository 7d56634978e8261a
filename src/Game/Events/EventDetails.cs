namespace Gridwise.Events;

/// <summary>Tells the story of a finished event once more.</summary>
public sealed class EventDetails : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public RawImage Picture { get; set; } = null!;
    public Text Description { get; set; } = null!;

    /// <summary>Stands for an event without a picture.</summary>
    public Icon Sign { get; set; } = null!;

    public void Show(PuzzleEventAward award)
    {
        (Title.Value, Description.Value) = (Text.Escape(award.Title), Text.Escape(award.Description));
        Picture.Texture = award.Image is { Length: > 0 } image ? Texture.FromBytes(image) : null;
        Picture.Node.Active = Picture.Texture is not null;
        Sign.Node.Active = Picture.Texture is null;
        Sign.Picture = AwardedEvent.SignOf(award);
    }

    public void Clicked_Exit() => Close(PopupButton.Continue);
}
