using System.Numerics;
using Gridwise.Events.Jigsaw;
using Gridwise.Events.PhotoAlbum;

namespace Gridwise.Events;

/// <summary>The reward of a finished event on the wide sheet: the finished picture in the square, and the story, cards and points beside it.</summary>
public sealed class WideEventReward : Component
{
    public const float Gap = 16;
    public const float Inner = 40;
    public const float PictureSide = 960;
    public const float PictureMargin = 20;
    public const float CardWidth = 1200;

    // If the card lies beside a picture, both are smaller.
    private const float SmallerPicture = 0.65f;
    private const float SmallerCardWidth = 900;
    private static readonly Vector2 PictureAside = new(-200, 224);
    private static readonly Vector2 CardAside = new(120, -330);

    private const float PanelsTop = 204;
    private const float MostWords = 432;
    private const float FlightTime = 1.4f;

    private EventCard? card;

    public required CanvasGroup Group { get; init; }
    public required SolvedCelebration Party { get; init; }
    public required Icon Sign { get; init; }
    public required Text Title { get; init; }
    public required Node Paper { get; init; }
    public required RawImage Picture { get; init; }

    /// <summary>Shows the event's card if there is no picture.</summary>
    public required Node CardPlace { get; init; }

    public required Text Description { get; init; }

    /// <summary>From top to bottom: the story, the bonus cards, the points.</summary>
    public required IReadOnlyList<Panel> Panels { get; init; }

    public required IReadOnlyList<EventRewardCard> Cards { get; init; }
    public required ScrollView CardRow { get; init; }
    public required Text Points { get; init; }
    public required BrightnessBar LevelBar { get; init; }
    public required Button Collect { get; init; }

    public void Show(PuzzleEvent finished, Texture? picture)
    {
        Hide();
        (Group.Alpha, Node.Active) = (1, true);
        (Title.Value, Description.Value) = (Text.Escape(finished.Title), Text.Escape(finished.RevealDescription));
        Sign.Picture = finished.Type switch
        {
            PuzzleEventType.JIGSAW => "puzzle-piece",
            PuzzleEventType.PHOTOALBUM => "palm",
            PuzzleEventType.WORDSTACK => "book-stack",
            _ => "light-bulb",
        };
        Paper.Active = picture is not null;
        Picture.Texture = picture;
        if (picture is not null)
            Paper.Rect.Size =
                new Vector2(picture.Width, picture.Height) * ((PictureSide - 2 * PictureMargin) / Math.Max(picture.Width, picture.Height))
                + new Vector2(2 * PictureMargin);
        var isBeside = picture is not null && (finished as PieceEvent)?.CardHasResult == true;
        Paper.Rect.Scale = new(isBeside ? SmallerPicture : 1);
        Paper.Rect.Shift = isBeside ? PictureAside : default;
        if (picture is null || isBeside)
            ShowCard(finished, isBeside);
        Party.Cell = finished switch
        {
            JigsawEvent jigsaw => jigsaw.PaintLoosePiece,
            PhotoAlbumEvent album => album.PaintLoosePhoto,
            _ => null,
        };
        Party.Letters = string.Concat(finished.Title.Where(char.IsAsciiLetter)).ToUpperInvariant();
        for (var i = 0; i < Cards.Count; i++)
            Cards[i].Show(finished.Prize.ElementAtOrDefault(i) ?? "");
        Points.Value = StringTable.Get("event_points", PuzzleEvent.RavellyPoints);
        LayPanels();
        // If the game was restarted, the event's points are already included in the total.
        var counted = GameSaveManager.Stats.XP_Events == GameSaveManager.instance?.GetTotalCompletedEvents();
        LevelBar.ShowPreviousXP(counted ? PuzzleEvent.RavellyPoints : 0, false);
        LevelBar.AddToPreviousXP(PuzzleEvent.RavellyPoints);
        Run(Animations.Steps(FlightTime, share => Party.Share = share));
    }

    public void Hide()
    {
        card?.Node.Destroy();
        card = null;
        Node.Active = false;
    }

    private void ShowCard(PuzzleEvent finished, bool isBeside)
    {
        card = (finished as PieceEvent)?.MakeCard();
        if (card is null)
            return;
        card.ShowWithReward(CardPlace);
        card.ShowFinished();
        card.Rect.Attach(new(0.5f), new(0.5f), isBeside ? CardAside : default, card.Rect.Size);
        (card.Rect.Scale, card.Rect.Rotation) = (new((isBeside ? SmallerCardWidth : CardWidth) / card.Rect.Width), isBeside ? -2 : 2);
    }

    /// <summary>Fits each panel to its content, and hides empty ones.</summary>
    private void LayPanels()
    {
        var cards = Cards.Count(static card => card.Node.Active);
        var words = Description.Value.Length == 0 ? 0 : Math.Min(MostWords, Description.PreferredHeight(Description.Rect.Width)) + 2 * 36;
        CardRow.Content!.Rect.Width = cards * (EventRewardCard.WideWidth + 20) - 20;
        var top = PanelsTop;
        foreach (var (panel, height) in Panels.Zip([words, cards > 0 ? EventRewardCard.WideHeight + 2 * Inner : 0, 234]))
        {
            panel.Node.Active = height > 0;
            if (height == 0)
                continue;
            panel.Rect.Place(WideDesk.ColumnLeft, top, WideDesk.ColumnWidth, height);
            top += height + Gap;
        }
        Description.Rect.Place(Inner, 36, Description.Rect.Width, words - 2 * 36);
    }
}
