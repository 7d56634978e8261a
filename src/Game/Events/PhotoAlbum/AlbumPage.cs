namespace Gridwise.Events.PhotoAlbum;

/// <summary>One page of the open album.</summary>
public sealed class AlbumPage : Component
{
    public required Panel Sheet { get; init; }
    public required Text Title { get; init; }
    public required Panel Disc { get; init; }
    public required Text Number { get; init; }
    public required IReadOnlyList<Photograph> Photos { get; init; }

    /// <summary>The shadow towards the fold, only visible if two pages are open.</summary>
    public required Panel Fold { get; init; }

    public void Show(PhotoAlbumEvent album, int page)
    {
        Node.Active = page < album.Pages.Count;
        if (!Node.Active)
            return;
        var (title, color) = album.Pages[page];
        (Title.Value, Number.Value, Sheet.Color) = (Text.Escape(title), Numbers.Text(page + 1), color);
        for (var slot = 0; slot < Photos.Count; slot++)
            Photos[slot].Show(album.GetPhoto(page, slot));
    }
}
