namespace Gridwise.Events;

/// <summary>The medal of a finished event.</summary>
public sealed class AwardedEvent : Component
{
    /// <summary>The icons, in the order of <see cref="PuzzleEventAward.Graphic"/>.</summary>
    private static readonly string[] eventTypeSprites =
    [
        "light-bulb",
        "puzzle-piece",
        "book-stack",
        "palm",
        "light-bulb",
        "book-stack",
        "light-bulb",
        "",
        "palette",
    ];

    public required Text TitleText { get; init; }
    public required Icon EventType { get; init; }

    /// <summary>The event's own picture, shown instead of the icon of its kind.</summary>
    public required RawImage EventIcon { get; init; }

    public int ID { get; private set; }

    public static string SignOf(PuzzleEventAward award) => eventTypeSprites.ElementAtOrDefault(award.Graphic) ?? "";

    /// <summary>Returns false if there is no award for the event.</summary>
    public bool Setup(int id)
    {
        ID = id;
        if (PuzzleEvents.Instance?.EventAwards.GetValueOrDefault(id) is not { } award)
            return false;
        EventIcon.Texture = award.Icon is { Length: > 0 } icon ? Texture.FromBytes(icon) : null;
        EventIcon.Node.Active = EventIcon.Texture is not null;
        EventType.Picture = EventIcon.Texture is null ? SignOf(award) : "";
        TitleText.Value = Text.Escape(award.Title);
        return true;
    }
}
