namespace Gridwise.Events.PhotoAlbum;

/// <summary>A photograph, and its place in the album.</summary>
public sealed class Photo(int index) : EventPiece(index)
{
    private Texture? thumbnail, picture;

    /// <summary>Both counted from 1.</summary>
    public int Page { get; init; }
    public int Slot { get; init; }

    public required string Description { get; set; }
    public required byte[] Thumbnail { get; set; }
    public required byte[] Image { get; set; }

    public byte Code => (byte)(Page << 4 | Slot);

    public Texture? SmallTexture => thumbnail ??= Texture.FromBytes(Thumbnail);

    public Texture? LargeTexture => picture ??= Texture.FromBytes(Image);

    /// <summary>Shows what another print of the album has in this place.</summary>
    public void TakeOver(Photo other)
    {
        (Description, Thumbnail, Image) = (other.Description, other.Thumbnail, other.Image);
        thumbnail = picture = null;
    }
}
