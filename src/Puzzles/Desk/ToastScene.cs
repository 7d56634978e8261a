using System.Numerics;

namespace Gridwise.Puzzles.Desk;

/// <summary>Creates the notices that appear for a moment and disappear by themselves.</summary>
public static class ToastScene
{
    /// <summary>Creates a notice on a card, which appears by growing.</summary>
    public static T Card<T>(Node parent, string name, float middle, float width, float height, float stays)
        where T : Toast, new()
    {
        var card = Lay.Card(parent, name, (World.Width - width) / 2, middle - height / 2, width, height, Theme.RadiusLarge);
        card.TakesHits = false;
        card.Node.Add<Canvas>();
        var notice = card.Node.Add<Tween>(tween =>
        {
            tween.Duration = Theme.Fade;
            tween.ClosedScale = new Vector2(0.7f);
            tween.ClosedAlpha = 0;
        });
        notice.Set(false);
        card.Node.Active = false;
        return card.Node.Add<T>(panel =>
        {
            panel.Notice = notice;
            panel.Stays = stays;
        });
    }

    public static DisplayPuzzleCompletePlaque BuildPlaque(Node parent)
    {
        // Below the highest board, so that its animation for a solved puzzle stays visible.
        const float width = 928;
        const float height = 216;
        const float middle = 1904;
        const float wideHeight = 170;
        var sheet = SheetLayer.Build("Solved", parent, staysShort: true);
        var plaque = Card<DisplayPuzzleCompletePlaque>(sheet.Node, "Plaque", middle, width, height, 2);
        var star = Lay.Glyph(plaque.Node, "gold-star", 64, 36, 144).Rect;
        var words = Lay.Words(plaque.Node, StringTable.Get("page_puzzle"), 244, 0, width - 280, height, Theme.Title, Theme.Ink, Face.Fraunces700);
        sheet.LayoutChanged += LayOut;
        LayOut();
        return plaque;

        // On the wide sheet, cover the game's keys, so that the board stays visible.
        void LayOut()
        {
            if (!WideSheet.IsShown)
            {
                plaque.Rect.Place((World.Width - width) / 2, middle - height / 2, width, height);
                star.Place(64, 36, 144, 144);
                words.Rect.Place(244, 0, width - 280, height);
                return;
            }
            const float side = 104;
            const float gap = 36;
            plaque.Rect.Place(WideDesk.ColumnLeft, WideDesk.HandFoot + 8 - wideHeight, WideDesk.ColumnWidth, wideHeight);
            var left = (WideDesk.ColumnWidth - side - gap - words.PreferredWidth) / 2;
            star.Place(left, (wideHeight - side) / 2, side, side);
            words.Rect.Place(left + side + gap, 0, words.PreferredWidth + 1, wideHeight);
        }
    }

    /// <summary>Explains at home why a page was closed: its issue is being updated.</summary>
    public static Toast BuildIssueUpdating(Node parent)
    {
        const float width = 1080;
        const float height = 260;
        var card = Card<Toast>(MiddleLayer.Build(parent), "Issue updating", 1060, width, height, 10);
        Lay.Glyph(card.Node, "calendar", 64, 74, 112, Theme.Blue);
        card.Words = Lay.Words(card.Node, "", 224, 0, width - 272, height, Theme.Heading, Theme.Ink, Face.Fraunces700);
        card.Words.Wrap = true;
        return card;
    }

    /// <summary>Creates the notice above all games, as it stays when a game is closed.</summary>
    public static Popup_CloudSavePuzzleUpdated BuildPuzzleUpdated(Node parent)
    {
        const float width = 1240;
        const float height = 200;
        const float close = 88;
        const float middle = Theme.HeaderHeight + 24 + height / 2;
        var banner = Card<Popup_CloudSavePuzzleUpdated>(
            OverTheHand(parent, middle, height, height * WideDesk.ColumnWidth / width),
            "Puzzle updated",
            middle,
            width,
            height,
            10
        );
        Lay.Glyph(banner.Node, "cloud", 48, 58, 84, Theme.Blue);
        banner.Words = Lay.Words(banner.Node, "", 172, 0, width - 172 - close - 64, height, Theme.Label, Theme.Ink);
        banner.Words.Wrap = true;
        RoundButton.Build(banner.Node, "close", width - close - 32, (height - close) / 2, true, close).Clicked += banner.Hide;
        return banner;
    }

    /// <summary>Creates a layer that covers the game's keys on the wide sheet, so that the board stays visible.</summary>
    private static Node OverTheHand(Node parent, float middle, float height, float highest)
    {
        var layer = WidePlace.Layer(parent);
        Node.At("Place", layer, 0, 0, World.Width, height)
            .Add(
                new WidePlace
                {
                    Highest = highest,
                    OnPage = new(World.Width / 2, middle),
                    OnSheet = new(WideDesk.ColumnLeft + WideDesk.ColumnWidth / 2, WideDesk.HandFoot + 8 - highest / 2),
                    Down = 0,
                }
            );
        return layer;
    }

    public static DifficultyWipe BuildWipe(Node parent)
    {
        var sheet = Lay.Area(parent, "Difficulty", 0, 0, World.Width, World.Width, Theme.Blue);
        sheet.Node.Add<Canvas>();
        var sign = Lay.Glyph(sheet.Node, "easy", (World.Width - 240) / 2, 560, 240, Theme.Done);
        var words = Lay.Words(sheet.Node, "", 0, 830, World.Width, 160, 148, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        var slide = sheet.Node.Add<Tween>(static tween => tween.Duration = Theme.PanelTime);
        sheet.Node.Active = false;
        return sheet.Node.Add(
            new DifficultyWipe
            {
                Sheet = slide,
                Sign = sign,
                Words = words,
            }
        );
    }
}
