using System.Numerics;

namespace Gridwise.Events;

/// <summary>The reward of a finished event: its picture and story, up to two bonus cards, and points.</summary>
public sealed class EventReward : Component
{
    public const float PictureMargin = 20;

    public required Vector2 PictureRoom { get; init; }
    public required Text Title { get; init; }
    public required RawImage Picture { get; init; }
    public required Node Paper { get; init; }
    public required Text Description { get; init; }
    public required IReadOnlyList<EventRewardCard> Cards { get; init; }
    public required Text Points { get; init; }

    // Set by the scene, for those that have them.
    /// <summary>The separate sheet of paper behind the reward, if there is one.</summary>
    public Node? Sheet { get; set; }

    /// <summary>Shown on that sheet if the event has no picture.</summary>
    public Node? Cup { get; set; }

    /// <summary>The same reward for the wide sheet.</summary>
    public WideEventReward? Wide { get; set; }

    public void Hide()
    {
        Node.Active = false;
        if (Sheet is not null)
            Sheet.Active = false;
        Wide?.Hide();
    }

    public void Show(PuzzleEvent finished, Texture? picture = null)
    {
        // A separate sheet lies below the event's name, which needn't be repeated.
        Title.Value = Sheet is null ? Text.Escape(finished.Title) : StringTable.Get("event_completed");
        Description.Value = Text.Escape(finished.RevealDescription);
        Picture.Texture = picture ?? (finished.RevealImage is { Length: > 0 } image ? Texture.FromBytes(image) : null);
        Paper.Active = Picture.Texture is not null;
        if (Picture.Texture is { } shown)
        {
            var scale = Math.Min(PictureRoom.X / shown.Width, PictureRoom.Y / shown.Height);
            Paper.Rect.Size = new Vector2(shown.Width, shown.Height) * scale + new Vector2(2 * PictureMargin);
        }
        var cards = finished.Prize;
        for (var i = 0; i < Cards.Count; i++)
            Cards[i].Show(i < cards.Count ? cards[i] : "");
        // Centre a single card.
        Cards[0].Rect.Shift = Cards[1].Node.Active ? default : new((Cards[1].Rect.X - Cards[0].Rect.X) / 2, 0);
        Points.Value = StringTable.Get("event_points", PuzzleEvent.RavellyPoints);
        if (Sheet is not null)
            Sheet.Active = true;
        if (Cup is not null)
            Cup.Active = !Paper.Active;
        Node.Active = true;
        Wide?.Show(finished, Picture.Texture);
        Sfx.Play("TokenRewardLong");
    }
}

/// <summary>One of the reward's bonus cards.</summary>
public sealed class EventRewardCard : Component
{
    /// <summary>The card's size on the wide sheet.</summary>
    public const float WideWidth = 502;
    public const float WideHeight = 292;

    public required Icon Sign { get; init; }
    public required Text Words { get; init; }
    public required Text Details { get; init; }

    public void Show(string card)
    {
        Node.Active = BonusCard.Read(card) is not null;
        if (BonusCard.Read(card) is not { } read)
            return;
        (Sign.Picture, var words) = read.Describe();
        (Words.Value, Details.Value) = words.Split('\n') is [var first, var second] ? (first, second) : (words, StringTable.Get("bonus_purse"));
    }
}
