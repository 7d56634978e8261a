namespace Gridwise.Events.PhotoAlbum;

/// <summary>A page of the album, small: a press opens it.</summary>
public sealed class PhotoAlbumMiniPage : Component
{
    // Set by the scene.
    public Panel Sheet { get; set; } = null!;
    public Text pageNumber { get; set; } = null!;
    public IReadOnlyList<RawImage> photographs { get; set; } = [];
    public Button Button { get; set; } = null!;

    public void Show(PhotoAlbumEvent album, int page, bool active)
    {
        (Sheet.Color, Sheet.BorderWidth) = (album.Pages[page].Color, active ? 10 : 0);
        pageNumber.Value = Numbers.Text(page + 1);
        for (var slot = 0; slot < photographs.Count; slot++)
        {
            var photo = album.GetPhoto(page, slot);
            photographs[slot].Texture = photo?.SmallTexture;
            photographs[slot].Color = photo is null ? Color.Black.Fade(0.18f) : Color.White;
        }
    }
}
