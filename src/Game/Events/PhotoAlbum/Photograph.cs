namespace Gridwise.Events.PhotoAlbum;

/// <summary>A slot on the large page: an empty frame, or a photograph with its caption.</summary>
public sealed class Photograph : Component
{
    public required Node paper { get; init; }
    public required Node Placeholder { get; init; }
    public required RawImage photograph { get; init; }
    public required Text description { get; init; }

    public void Show(Photo? photo)
    {
        (paper.Active, Placeholder.Active) = (photo is not null, photo is null);
        photograph.Texture = photo?.LargeTexture;
        description.Value = Text.Escape(photo?.Description ?? "");
    }
}
