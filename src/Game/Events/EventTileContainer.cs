using System.Numerics;

namespace Gridwise.Events;

/// <summary>The pieces that can be won from an issue or a page: a badge for each event, so that they neither vanish in a drawing nor hide what lies below them. They stand in a line, and touch only where there are many.</summary>
public sealed class EventTileContainer : Component
{
    private const int maxDisplayedTiles = 6;

    /// <summary>The size of more than two.</summary>
    private const float Crowded = 0.8f;

    private const float Distance = EventBadge.Side + 6;

    /// <summary>From the first to the last at most. Three have room there; more of them lie over each other, and a cover's title stays free.</summary>
    private const float Reach = 2 * Crowded * Distance;

    private readonly List<EventBadge> badges = [];

    // Where they stand on a cover; a scene may place them otherwise.

    /// <summary>The middle of the first one, from the upper left corner.</summary>
    public Vector2 First { get; set; } = new(50, 308);

    /// <summary>Where the others follow.</summary>
    public Vector2 Way { get; set; } = -Vector2.UnitY;

    /// <param name="scale">The size of what they lie on, beside its usual one.</param>
    public void Show(IReadOnlyList<(PieceEvent Event, EventPiece Piece)> pieces, float scale)
    {
        var wanted = pieces.GroupBy(static entry => entry.Event).OrderBy(static held => held.Key.EndDate).Take(maxDisplayedTiles).Select(static held => (held.Key, held.First().Piece, held.Count())).ToList();
        if (!badges.Select(static badge => badge.Shown).SequenceEqual(wanted))
        {
            foreach (var badge in badges) badge.Node.Destroy();
            badges.Clear();
            foreach (var (held, piece, count) in wanted)
            {
                badges.Add(new Node("Badge", Node).Add<EventBadge>());
                badges[^1].Show(held, piece, count);
            }
        }
        var size = badges.Count > 2 ? Crowded : 1;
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
