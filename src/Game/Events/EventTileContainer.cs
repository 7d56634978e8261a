using System.Numerics;

namespace Gridwise.Events;

/// <summary>Shows the pieces that can be won in an issue or on a page. Each event has one badge, so that its pieces stand out, but hide little behind them.
/// The badges stand in a line, and only overlap if there are many.</summary>
public sealed class EventTileContainer : Component
{
    private const int maxDisplayedTiles = 6;

    /// <summary>The scale of the badges if there are more than two, or little space.</summary>
    private const float Crowded = 0.8f;

    private const float Distance = EventBadge.Side + 6;

    /// <summary>The maximum length of the line, which leaves a cover's title visible. Three badges fit side by side; more overlap.</summary>
    private const float Reach = 2 * Crowded * Distance;

    private readonly List<EventBadge> badges = [];

    // The places on a cover. Other scenes may change them.

    /// <summary>The middle of the first badge, measured from the top left corner.</summary>
    public Vector2 First { get; set; } = new(50, 308);

    /// <summary>The direction in which the other badges follow.</summary>
    public Vector2 Way { get; set; } = -Vector2.UnitY;

    /// <summary>How many badges there is space for. The number on the last one includes the pieces of all other events.</summary>
    public int Most { get; set; } = maxDisplayedTiles;

    /// <param name="scale">The current scale of the cover or page.</param>
    public void Show(IReadOnlyList<(PieceEvent Event, EventPiece Piece)> pieces, float scale)
    {
        var events = pieces.GroupBy(static entry => entry.Event).OrderBy(static held => held.Key.EndDate).ToList();
        var wanted = events
            .Take(Most)
            .Select((held, i) => (held.Key, held.First().Piece, i < Most - 1 ? held.Count() : events.Skip(i).Sum(static rest => rest.Count())))
            .ToList();
        if (!badges.Select(static badge => badge.Shown).SequenceEqual(wanted))
        {
            foreach (var badge in badges)
                badge.Node.Destroy();
            badges.Clear();
            foreach (var (held, piece, count) in wanted)
            {
                badges.Add(new Node("Badge", Node).Add<EventBadge>());
                badges[^1].Show(held, piece, count);
            }
        }
        var size = badges.Count > 2 || Most < maxDisplayedTiles ? Crowded : 1;
        var step = Math.Min(size * Distance, Reach / Math.Max(1, badges.Count - 1)) * Way;
        for (var i = 0; i < badges.Count; i++)
        {
            var middle = (First + i * step) * scale - new Vector2(EventBadge.Side / 2);
            badges[i].Node.ToBack();
            badges[i].Rect.Place(middle.X, middle.Y, EventBadge.Side, EventBadge.Side);
            badges[i].Rect.Scale = new(scale * size);
        }
    }
}
