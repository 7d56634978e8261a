namespace Gridwise.Events.PhotoAlbum;

/// <summary>The card of an album.</summary>
public sealed class PhotoAlbumSuggestion : EventCard
{
    protected override void ShowPieces()
    {
        Lines.Value = StringTable.Get("event_photos.trip", Event.GetPercentageCompleted());
        if (((PhotoAlbumEvent)Event).PagesVisited is { } pages)
            Lines.Value += $"\n{StringTable.Count("event_photos.visited", pages)}";
    }
}
