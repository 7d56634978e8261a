using System.Numerics;

namespace Gridwise.Events.Scenes;

/// <summary>Builds the reward of an event for the wide sheet.</summary>
public static class EventRewardScene
{
    private const float Side = WideDesk.Side;
    private const float Left = WideDesk.ColumnLeft;
    private const float Width = WideDesk.ColumnWidth;
    private const float Inner = WideEventReward.Inner;
    private const float Middle = 778 - WideDesk.Edge;

    public static WideEventReward Build(Node host)
    {
        var node = Node.Filling("Event's reward", host);
        var sheet = WideSheet.Build(node, Color.White, hasPage: false);
        sheet.Ground.Gradient = Gradient.Down(EventScreenScene.Top, EventScreenScene.Bottom);
        var stage = Lay.Area(sheet.Paper, "Stage", WideDesk.Edge, WideDesk.Edge, Side, Side, Theme.Event, Theme.RadiusLarge).Node;
        stage.Add<Mask>().Radius = Theme.RadiusLarge;
        var party = Node.Filling("Party", stage).Add<SolvedCelebration>(party => party.TakesHits = false);
        Lay.Area(stage, "Disc", Inner, 36, 132, 132, Theme.Paper, 66);
        var sign = Lay.Glyph(stage, "", Inner + 22, 58, 88, Theme.DeepBlue);
        var title = Lay.Words(stage, "", 200, 30, 1180, 148, 64, Theme.OnColour, Face.Fraunces700);
        (title.Wrap, title.LineHeight, title.ShrinkTo) = (true, 1, 40);
        var card = Node.At("Card", stage, (Side - EventCardScene.Width) / 2, Middle - Side / 2, EventCardScene.Width, Side);
        var (paper, picture) = Photo(stage);

        Lay.Words(sheet.Paper, StringTable.Get("event_completed"), Left, 48, 650, 96, 76, Theme.OnColour, Face.Fraunces700).ShrinkTo = 48;
        PurseRow.Build(sheet.Paper, 48, 58, opens: false);
        var panels = new[] { "Story", "Bonus cards", "Points" }
            .Select(name => Lay.Area(sheet.Paper, name, Left, 0, Width, 234, Theme.Event, Theme.RadiusLarge))
            .ToArray();
        var story = Lay.Words(panels[0].Node, "", Inner, 36, Width - 2 * Inner, 100, 52, Theme.OnColour, Face.Figtree500);
        (story.Wrap, story.LineHeight, story.ShrinkTo) = (true, 72f / 52, 32);
        var row = Node.At("Row", panels[1].Node, Inner, Inner, Width - 2 * Inner, EventRewardCard.WideHeight);
        var cards = Lay.Strip(row, Width - 2 * Inner);
        row.Add<Mask>();
        var points = Lay.Words(panels[2].Node, "", Inner, 26, Width - 2 * Inner, 60, Theme.Heading, Theme.OnColour, Face.Fraunces700);
        var level = RewardScene.LevelBar(panels[2].Node);
        RewardScene.PlaceLevelBar(level, Width - 2 * Inner, true);
        var collect = PushButton.Build(sheet.Paper, StringTable.Get("button_collect"), Left, 1352, Width, Theme.Collect, height: 136);
        collect.AnswersEnter = true;
        var reward = node.Add(
            new WideEventReward
            {
                Group = node.Add<CanvasGroup>(),
                Party = party,
                Sign = sign,
                Title = title,
                Paper = paper.Node,
                Picture = picture,
                CardPlace = card,
                Description = story,
                Panels = panels,
                Cards =
                [
                    .. Enumerable
                        .Range(0, 4)
                        .Select(place =>
                            Card(cards.Content!, place * (EventRewardCard.WideWidth + 20), 0, EventRewardCard.WideWidth, EventRewardCard.WideHeight, 108, 44)
                        ),
                ],
                CardRow = cards,
                Points = points,
                LevelBar = level,
                Collect = collect,
            }
        );
        node.Active = false;
        return reward;
    }

    /// <summary>Adds the event's picture, as a sealed print that lies a little askew.</summary>
    private static (Panel Paper, RawImage Picture) Photo(Node stage)
    {
        var paper = Lay.Area(stage, "Paper", 0, 0, WideEventReward.PictureSide, WideEventReward.PictureSide, Theme.Paper);
        paper.Shadow = Theme.PopupShadow;
        paper.ShadowBlur = 60;
        paper.ShadowOffset = new Vector2(0, -30);
        paper.TakesHits = false;
        paper.Rect.Attach(new(0.5f, 1), new(0.5f), new(0, -Middle), paper.Rect.Size);
        paper.Rect.Rotation = 2;
        const float margin = WideEventReward.PictureMargin;
        const float seal = 250;
        var picture = Node.Filling("Picture", paper.Node).Add<RawImage>();
        picture.Rect.Fill(margin, margin, margin, margin);
        var stamp = new Node("Seal", paper.Node);
        stamp.Rect.Attach(new Vector2(1, 0), new Vector2(0.5f), new Vector2(16, -2), new Vector2(seal));
        stamp.Add<Rosette>().TakesHits = false;
        Lay.Glyph(stamp, "tick", seal * 0.174f, seal * 0.174f, seal * 0.652f, Theme.OnGold);
        return (paper, picture);
    }

    /// <summary>Builds one of the bonus cards, with its icon above the text.</summary>
    public static EventRewardCard Card(Node parent, float left, float top, float width, float height, float side, float size)
    {
        var card = Lay.Card(parent, "Bonus card", left, top, width, height);
        const float lineHeight = 1.3f;
        const float detailShare = 0.8f;
        var (under, high, low) = (18 + side + 4, size * lineHeight, size * lineHeight * detailShare);
        var line = under + (height - under - 12 - high - low) / 2;
        var words = Lay.Words(card.Node, "", 12, line, width - 24, high, size, Theme.Ink, Face.Figtree700, TextAlign.Centre);
        var details = Lay.Words(card.Node, "", 12, line + high, width - 24, low, size * detailShare, Theme.InkSoft, Face.Figtree600, TextAlign.Centre);
        words.ShrinkTo = details.ShrinkTo = 24;
        return card.Node.Add(
            new EventRewardCard
            {
                Sign = Lay.Glyph(card.Node, "coin", (width - side) / 2, 18, side, Theme.Done),
                Words = words,
                Details = details,
            }
        );
    }
}
