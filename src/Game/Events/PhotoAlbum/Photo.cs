namespace Gridwise.Events.PhotoAlbum;

/// <summary>A photograph, and its place in the album.</summary>
public sealed class Photo(int index) : EventPiece(index)
{
    private Texture? thumbnail, picture;

    /// <summary>Both counted from 1.</summary>
    public int Page { get; init; }
    public int Slot { get; init; }

    public required string Description { get; init; }
    public required byte[] Thumbnail { get; init; }
    public required byte[] Image { get; init; }

    public byte Code => (byte)(Page << 4 | Slot);

    public Texture? SmallTexture => thumbnail ??= Texture.FromBytes(Thumbnail);

    public Texture? LargeTexture => picture ??= Texture.FromBytes(Image);
}
