using System.Numerics;
using Gridwise.Events.Scenes;
using Gridwise.Rules.WordStack;

namespace Gridwise.Events.WordStack;

/// <summary>Builds the screen, the tile and the card of an event with word stacks.</summary>
public static class WordStackScene
{
    private const int MostPuzzles = 4;

    public static EventKind Kind { get; } = new(static () => new WordStackEvent(), Tile, Card);

    /// <summary>Builds the screen on which a stack is played.</summary>
    public static WordStackGame Build(Node parent)
    {
        const float medal = 480;
        const float helpLeft = 1112;
        const float helpTop = 800;
        const float helpWidth = 376;
        var game = EventScreenScene.Build(parent, "Word stack", "", static parts => new WordStackGame(parts));
        var header = game.closeButton.Node.Parent!;
        game.titleT.Rect.Place(176, 0, World.Width - 352, Theme.HeaderHeight);
        var info = RoundButton.Build(header, "help", World.Width - Theme.Margin - RoundButton.Side, (Theme.HeaderHeight - RoundButton.Side) / 2, false);
        info.Clicked += game.Clicked_Info;

        var puzzle = Node.Filling("Puzzle", game.gameView);
        game.fadePuzzleCG = puzzle.Add<CanvasGroup>();
        game.Board = Node.Filling("Stack", puzzle).Add(new StackBoard { Game = game });
        game.Instructions = Lay.Words(puzzle, StringTable.Get("stack_how"), 0, 0, 0, 0, 42, Theme.OnColour, align: TextAlign.Centre);
        game.Instructions.Wrap = true;
        game.Instructions.Rect.Place(248, 790, helpLeft - 24 - 48, 124);
        game.needHelpButton = PushButton.Build(puzzle, StringTable.Get("stack_help"), helpLeft, helpTop, helpWidth, Theme.Paper, "bulb", 104);
        var open = game.needHelpButton.Rect.AnchoredPosition;
        game.animateNeedHelp = game.needHelpButton.Node.Add<Tween>(tween =>
            (tween.OpenPosition, tween.ClosedPosition) = (open, open + new Vector2(World.Width - helpLeft + 40, 0))
        );
        game.restartButton = PushButton.Build(puzzle, StringTable.Get("stack_restart"), (World.Width - 560) / 2, helpTop, 560, Theme.Action, "restart", 104);
        game.needHelpButton.Clicked += game.Clicked_NeedHelp;
        game.restartButton.Clicked += game.Clicked_Restart;

        var solved = Node.Filling("Solved", game.gameView);
        game.fadePuzzleCompletedCG = solved.Add<CanvasGroup>();
        var seal = Node.At("Medal", solved, (World.Width - medal) / 2, 460, medal, medal);
        seal.Add<Rosette>().TakesHits = false;
        game.CompletedMedal = Lay.Words(seal, "", 0, 0, medal, medal, 220, Theme.OnGold, Face.Figtree700, TextAlign.Centre);
        game.CompletedTitle = Lay.Words(solved, "", 80, 980, World.Width - 160, 120, 80, Theme.OnColour, Face.Fraunces700, TextAlign.Centre);
        game.CompletedTitle.ShrinkTo = 48;
        game.CompletedWords = Lay.Words(solved, "", 168, 1110, 1200, 180, 44, EventScreenScene.Hint, align: TextAlign.Centre);
        (game.CompletedWords.Wrap, game.CompletedWords.ShrinkTo, game.CompletedWords.LineHeight) = (true, 30, 1.35f);
        game.ContinueButton = PushButton.Build(solved, StringTable.Get("button_continue"), (World.Width - 620) / 2, 1340, 620, Theme.Action, height: 132);
        game.ContinueButton.AnswersEnter = true;
        game.ContinueButton.Clicked += game.Clicked_CompletedContinue;
        PlaceOnWide(game, info, seal);
        return game;
    }

    private static void PlaceOnWide(WordStackGame game, Button info, Node seal)
    {
        const float left = WideDesk.ColumnLeft;
        const float width = WideDesk.ColumnWidth;
        const float helperTop = 1360;
        const float helperWidth = 544;
        const float middle = WideDesk.Edge + WideDesk.Side / 2;
        var sheet = game.BothSheets;
        EventScreenScene.PlaceHelp(sheet, info);
        sheet.Place(game.Instructions, left + EventScreenScene.WideHintLeft, WideDesk.Edge, 700, 96);
        sheet.Place(game.needHelpButton, left, helperTop, helperWidth, 128);
        sheet.Place(game.restartButton, left, helperTop, 680, 128);
        sheet.Place(seal.Get<Rosette>()!, middle - seal.Rect.Width / 2, middle - seal.Rect.Height / 2, seal.Rect.Width, seal.Rect.Height);
        sheet.Place(game.CompletedWords, middle - 600, middle + 290, 1200, 180);
        sheet.Place(game.ContinueButton, left, EventScreenScene.WideFoot, width, EventScreenScene.WideFootHeight);
        var (open, closed) = (game.animateNeedHelp.OpenPosition, game.animateNeedHelp.ClosedPosition);
        sheet.LayoutChanged += () =>
        {
            var isWide = WideSheet.IsShown;
            var help = game.animateNeedHelp;
            (help.OpenPosition, help.ClosedPosition) = (open, closed);
            if (isWide)
            {
                help.OpenPosition = new(left + helperWidth * game.needHelpButton.Rect.Pivot.X, -helperTop - 128 * (1 - game.needHelpButton.Rect.Pivot.Y));
                help.ClosedPosition = help.OpenPosition + new Vector2(World.Current.View.Width / WideSheet.Scale - left + 40, 0);
            }
            help.Refresh();
            (game.Instructions.Size, game.Instructions.Align, game.Instructions.Color) = (
                isWide ? 36 : 42,
                isWide ? TextAlign.Left : TextAlign.Centre,
                isWide ? EventScreenScene.Hint : Theme.OnColour
            );
            // On the wide sheet, the header has this title.
            game.CompletedTitle.Node.Active = !isWide;
            game.Board.SheetTurned();
        };
    }

    private static EventCard Card(Node parent)
    {
        var card = EventCardScene.BuildWide<WordStackSuggestion>(parent, StringTable.Get("stack_find"), StringTable.Get("stack_boxes"), Art, out var board);
        var (width, height) = (board.Rect.Width, board.Rect.Height);
        card.Overview = Node.Filling("Stacks", board);
        card.PuzzleProgress = [.. Enumerable.Range(0, MostPuzzles).Select(place => Progress(card, place))];

        var reveal = Node.Filling("Box", board);
        reveal.Active = false;
        card.Reveal = reveal.Add(
            new WordStackReveal
            {
                TakesHits = false,
                Picture = Picture(reveal, width - 48 - 560, (height - 420) / 2, 560, 420),
                CollectionProgress = Lay.Words(reveal, "", 48, 24, 660, 60, 44, Theme.OnColour, Face.Figtree700),
                InstructionMessage = Lay.Words(reveal, "", 48, 84, 660, 120, 38, Theme.OnColour),
                PlayButton = PushButton.Build(reveal, StringTable.Get("button_play"), 48, height - 160, 420, Theme.Action),
            }
        );
        card.Reveal.InstructionMessage.Wrap = true;
        card.Reveal.PlayButton.Clicked += card.Clicked_PlayActive;
        return card;
    }

    private static WordStackProgress Progress(WordStackSuggestion card, int place)
    {
        const float width = 308;
        const float height = 472;
        const float step = 328;
        var sheet = Lay.Area(card.Overview, $"Stack {place + 1}", 42 + place * step, 24, width, height, Color.White.Fade(0.08f), Theme.RadiusMedium);
        var node = sheet.Node;
        var progress = node.Add(
            new WordStackProgress
            {
                ActionText = Centred(16, 52, 36),
                Picture = Picture(node, 22, 80, width - 44, 198),
                AmountText = Centred(286, 76, 64),
                DescriptionText = Centred(362, 48, 34),
                InProgressText = Centred(90, 250, 52),
                CompletedMedal = Node.At("Medal", node, (width - 220) / 2, 96, 220, 220),
                CompletedTitle = Centred(330, 120, 40),
                PlayButton = PushButton.Build(node, StringTable.Get("button_play"), 22, height - 124, width - 44, Theme.Action, height: 100),
            }
        );
        progress.CompletedMedal.Add<Rosette>().TakesHits = false;
        Lay.Glyph(progress.CompletedMedal, "tick", 60, 60, 100, Theme.OnGold);
        (progress.CompletedTitle.Face, progress.CompletedTitle.Wrap) = (Face.Fraunces700, true);
        progress.PlayButton.Clicked += () => card.Clicked_PlayPuzzle(progress);
        return progress;

        Text Centred(float top, float tall, float size)
        {
            var text = Lay.Words(node, "", 8, top, width - 16, tall, size, Theme.OnColour, Face.Figtree700, TextAlign.Centre);
            text.ShrinkTo = 26;
            return text;
        }
    }

    private static StackPicture Picture(Node parent, float left, float top, float width, float height) =>
        Node.At("Picture", parent, left, top, width, height).Add<StackPicture>(picture => picture.TakesHits = false);

    private static EventTileBase Tile(Node parent)
    {
        var tile = Node.At("Box", parent, 0, 0, 120, 120);
        tile.Add<Shape>(shape =>
            (shape.TakesHits, shape.Paint) = (false, static (painter, size) => WordStackBox.Paint(painter, new(-10, -20, size.Width + 10, size.Height)))
        );
        return tile.Add<WordStackBox>();
    }

    private static void Art(Node parent, float width, float height)
    {
        var side = Math.Min(width, height) * 0.8f;
        Picture(parent, (width - side) / 2, (height - side) / 2, side, side).Show(new LetterStack(["ABcd", "ABCDe", "AB", "ABc"]), 4, 5);
    }
}
