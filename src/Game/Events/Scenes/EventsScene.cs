using System.Numerics;
using Gridwise.Events.Jigsaw;
using Gridwise.Events.PhotoAlbum;
using Gridwise.Events.Phrase;
using Gridwise.Events.PhraseTiles;
using Gridwise.Events.WordStack;

namespace Gridwise.Events.Scenes;

/// <summary>Builds the manager of the timed events, with all kinds and the popups they share.</summary>
public static class EventsScene
{
    private const float Width = 1376;

    public static PuzzleEvents Build(Node parent)
    {
        var parking = new Node("Pieces on no tile", parent) { Active = false };
        var updated = BuildUpdated(parent);
        var screens = Lay.Edge(parent);
        return parent.Add(
            new PuzzleEvents
            {
                Parking = parking,
                Updated = updated,
                Screens = [PhotoAlbumScene.Build(screens), PhraseTilesScene.Build(screens), WordStackScene.Build(screens), JigsawScene.Build(screens)],
                Camera = PhotoAlbumScene.BuildCamera(parent),
                EventKinds = new Dictionary<PuzzleEventType, EventKind>
                {
                    [PuzzleEventType.PHRASE] = PhraseScene.Letters,
                    [PuzzleEventType.JIGSAW] = JigsawScene.Kind,
                    [PuzzleEventType.PHRASE_WORDS] = PhraseScene.Words,
                    [PuzzleEventType.PHOTOALBUM] = PhotoAlbumScene.Kind,
                    [PuzzleEventType.PHRASE_WORDS_PLAYABLE] = PhraseTilesScene.Kind,
                    [PuzzleEventType.WORDSTACK] = WordStackScene.Kind,
                },
            }
        );
    }

    /// <summary>Builds the popup that welcomes the player to an event.</summary>
    public static Popup_WelcomePhrase BuildWelcome(Node layer)
    {
        const float width = 1200;
        const float height = 1232;
        const float head = 656;
        var panel = PopupFrame.Build<Popup_WelcomePhrase>(layer, "Event begins", height, width);
        EventCardScene.LetterSky(panel.Node, width, head);
        panel.Title = Lay.Words(panel.Node, "", 60, 64, width - 120, 120, 92, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        panel.Title.ShrinkTo = 44;
        panel.PunchLineTitle = Node.At("Question", panel.Node, 50, 200, width - 100, head - 240)
            .Add<LetterTiles>(tiles => (tiles.LargestTile, tiles.TakesHits) = (92, false));
        panel.Instructions = PopupFrame.Paragraph(panel, "", head + 40, 210);
        (panel.Instructions.Size, panel.Instructions.Color) = (44, Theme.Ink);
        var clock = Lay.Area(panel.Node, "Time", (width - 440) / 2, head + 272, 440, 72, EventCardScene.Purple.Fade(0.14f), 36);
        clock.TakesHits = false;
        panel.TimeRemaining = Lay.Words(clock.Node, "", 0, 0, 440, 72, 36, EventCardScene.Bottom, Face.Figtree700, TextAlign.Centre);
        PopupFrame.Buttons(
            panel,
            (StringTable.Get("button_later"), Theme.PaperShade, panel.Clicked_Later),
            (StringTable.Get("event_start"), Theme.Action, panel.Clicked_Find)
        );
        return panel;
    }

    private static SuggestionEventUpdated BuildUpdated(Node parent)
    {
        const float height = 1480;
        const float top = 300;
        const float titleHeight = 150;
        var cover = Node.Filling("Event updated", parent);
        Lay.Dim(cover);
        cover.Active = false;
        var skip = cover.Add<Button>(button => (button.Tints, button.TakesFocus) = (Tints.None, false));
        var sheet = Lay.Area(WidePlace.Layer(cover), "Sheet", (World.Width - Width - 64) / 2, top, Width + 64, height, Theme.Paper, Theme.RadiusLarge);
        sheet.Node.Add(WidePlace.InMiddle(World.Height / 2, WideDesk.Side));
        (sheet.Shadow, sheet.ShadowBlur, sheet.ShadowOffset) = (Theme.PopupShadow, 90, new Vector2(0, -30));
        var inside = height - titleHeight - PushButton.Height - 2 * Theme.PopupPadding;
        var panel = cover.Add(
            new SuggestionEventUpdated
            {
                Sheet = sheet.Node.Add<Tween>(tween => (tween.Duration, tween.ClosedAlpha, tween.ClosedScale) = (Theme.PanelTime, 0, new Vector2(0.6f))),
                titleText = Lay.Words(sheet.Node, "", 0, 44, Width + 64, 90, 68, Theme.Ink, Face.Fraunces700, TextAlign.Centre),
                eventContainer = Node.At("Event", sheet.Node, 32, titleHeight, Width, inside),
                Reward = BuildReward(sheet.Node, 32, titleHeight, Width, inside),
                continueButton = PushButton.Build(sheet.Node, "", (Width + 64 - 560) / 2, height - Theme.PopupPadding - PushButton.Height, 560, Theme.Action),
            }
        );
        panel.continueButton.AnswersEnter = true;
        panel.continueButton.Rect.Attach(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, Theme.PopupPadding), new Vector2(560, PushButton.Height));
        panel.continueButtonText = Lay.Words(
            panel.continueButton.Node,
            "",
            0,
            0,
            560,
            PushButton.Height,
            44,
            Theme.OnColour,
            Face.Figtree700,
            TextAlign.Centre
        );
        panel.Reward.Wide = EventRewardScene.Build(cover);
        skip.Clicked += panel.Clicked_Skip;
        panel.continueButton.Clicked += panel.Clicked_Continue;
        panel.Reward.Wide.Collect.Clicked += panel.Clicked_Continue;
        return panel;
    }

    /// <summary>Builds the reward, which is the same for all kinds of event.</summary>
    public static EventReward BuildReward(Node parent, float left, float top, float width, float height)
    {
        const float cardWidth = 320;
        const float cardHeight = 230;
        const float margin = EventReward.PictureMargin;
        const float words = 672;
        // The picture gets the height that the texts leave.
        var picture = new Vector2(1.4f, 1) * (height - words);
        var node = Node.At("Reward", parent, left, top, width, height);
        node.Active = false;
        var paper = Lay.Card(node, "Paper", (width - picture.X) / 2 - margin, 96, picture.X + 2 * margin, picture.Y + 2 * margin, Theme.RadiusSmall);
        paper.Rect.Rotation = 2;
        var print = Node.Filling("Picture", paper.Node).Add<RawImage>();
        print.Rect.Fill(margin, margin, margin, margin);
        var title = Lay.Words(node, "", 40, 0, width - 80, 80, 60, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        title.ShrinkTo = 40;
        var story = Lay.Words(node, "", 60, height - 494, width - 120, 130, 44, Theme.Ink, align: TextAlign.Centre);
        (story.Wrap, story.ShrinkTo) = (true, 30);
        return node.Add(
            new EventReward
            {
                Title = title,
                Paper = paper.Node,
                PictureRoom = picture,
                Picture = print,
                Description = story,
                Cards =
                [
                    .. Enumerable
                        .Range(0, 2)
                        .Select(place =>
                            EventRewardScene.Card(
                                node,
                                width / 2 + (place == 0 ? -cardWidth - 16 : 16),
                                height - cardHeight - 110,
                                cardWidth,
                                cardHeight,
                                96,
                                34
                            )
                        ),
                ],
                Points = Lay.Words(node, "", 0, height - 80, width, 70, 48, Theme.Collect, Face.Figtree700, TextAlign.Centre),
            }
        );
    }
}
