namespace Gridwise.Events.PhotoAlbum;

/// <summary>A thumbnail of an album page. A click opens the page.</summary>
public sealed class PhotoAlbumMiniPage : Component
{
    public required Panel Sheet { get; init; }
    public required Text pageNumber { get; init; }

    /// <summary>The photographs, each on a sheet of paper. A missing one is shown as a dark rectangle.</summary>
    public required IReadOnlyList<RawImage> photographs { get; init; }

    public required Button Button { get; init; }

    public void Show(PhotoAlbumEvent album, int page, bool active)
    {
        (Sheet.Color, Sheet.BorderWidth) = (album.Pages[page].Color, active ? 10 : 0);
        pageNumber.Value = Numbers.Text(page + 1);
        for (var slot = 0; slot < photographs.Count; slot++)
        {
            var photo = album.GetPhoto(page, slot);
            photographs[slot].Texture = photo?.SmallTexture;
            photographs[slot].Node.Active = photo is not null;
            photographs[slot].Node.Parent!.Get<Panel>()!.Color = photo is null ? Color.Black.Fade(0.18f) : Theme.Paper;
        }
    }
}
