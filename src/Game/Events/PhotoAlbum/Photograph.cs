namespace Gridwise.Events.PhotoAlbum;

/// <summary>A slot on the large page: an empty frame, or a photograph with its caption.</summary>
public sealed class Photograph : Component
{
    // Set by the scene.
    public Node paper { get; set; } = null!;
    public Node Placeholder { get; set; } = null!;
    public RawImage photograph { get; set; } = null!;
    public Text description { get; set; } = null!;

    public void Show(Photo? photo)
    {
        (paper.Active, Placeholder.Active) = (photo is not null, photo is null);
        photograph.Texture = photo?.LargeTexture;
        description.Value = Text.Escape(photo?.Description ?? "");
    }
}
