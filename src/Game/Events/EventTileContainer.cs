using System.Numerics;

namespace Gridwise.Events;

/// <summary>The pieces that can be won from an issue or a page: a badge for each event, so that they neither vanish in a drawing nor hide what lies below them.</summary>
public sealed class EventTileContainer : Component
{
    private const int maxDisplayedTiles = 6;

    /// <summary>How far they reach at most: more of them move closer, so that a cover's title stays free.</summary>
    private const float Reach = 150;

    private readonly List<EventBadge> badges = [];

    // Where they stand on a cover; a scene may place them otherwise.

    /// <summary>The middle of the first one, from the upper left corner.</summary>
    public Vector2 First { get; set; } = new(50, 308);

    /// <summary>The way from one to the next.</summary>
    public Vector2 Step { get; set; } = new(0, -98);

    /// <param name="scale">The size of what they lie on, beside its usual one.</param>
    public void Show(IReadOnlyList<(PieceEvent Event, EventPiece Piece)> pieces, float scale)
    {
        var wanted = pieces.GroupBy(static entry => entry.Event).Take(maxDisplayedTiles).Select(static held => (held.Key, held.First().Piece, held.Count())).ToList();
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
        var step = Step * Math.Min(1, Reach / (Step.Length() * Math.Max(1, badges.Count - 1)));
        for (var i = 0; i < badges.Count; i++)
        {
            var middle = (First + i * step) * scale - new Vector2(EventBadge.Side / 2);
            badges[i].Node.ToBack();
            badges[i].Rect.Place(middle.X, middle.Y, EventBadge.Side, EventBadge.Side);
            badges[i].Rect.Scale = new(scale);
        }
    }
}
