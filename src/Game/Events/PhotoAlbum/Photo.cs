namespace Gridwise.Events.PhotoAlbum;

/// <summary>A photograph, and its place in the album.</summary>
public sealed class Photo(int index) : EventPiece(index)
{
    private Texture? thumbnail;
    private Texture? picture;

    /// <summary>The place in the album, with page and slot counted from 1.</summary>
    public int Page { get; init; }
    public int Slot { get; init; }

    public required string Description { get; set; }
    public required byte[] Thumbnail { get; set; }
    public required byte[] Image { get; set; }

    public byte Code => (byte)(Page << 4 | Slot);

    public Texture? SmallTexture => thumbnail ??= Texture.FromBytes(Thumbnail);

    public Texture? LargeTexture => picture ??= Texture.FromBytes(Image);

    /// <summary>Takes over the text and the pictures from an updated album.</summary>
    public void CopyFrom(Photo other)
    {
        (Description, Thumbnail, Image) = (other.Description, other.Thumbnail, other.Image);
        thumbnail = picture = null;
    }
}
