/*
 * Builds the node trees of the word-guessing game and wires them to it. Build lays out the
 * scrolling lines, the legend, the submit button, the keyboard and the helper, hands the game
 * references to them, and sends clicks back to the game's Clicked methods. The game must therefore
 * exist before the controls do. BuildMiniature gives a second kind of game only a board and a
 * sign, with RenderingForTexture set.
 */
using Gridwise.Rules.WordGuess;

namespace Gridwise.Games.WordGuess;

/// <summary>The screen of the word-guessing game: the lines, what their colors mean, and a keyboard.</summary>
public static class WordGuessScene
{
    /// <summary>
    /// The bands follow one another down the desk: lines from 226 to 1336, legend from 1350 to
    /// 1446, keys from 1462. Each top is a number of its own, so a taller band does not push down
    /// the ones below it.
    /// </summary>
    private const float LinesTop = 226, LinesHeight = 1110, LegendTop = 1350, LegendHeight = 96;
    /// <summary>
    /// RowStep counts from the top of one key row to the next: 124 for the key and 13 between rows.
    /// </summary>
    private const float KeysTop = 1462, KeyWidth = 118, KeyHeight = 124, KeyGap = 15, RowStep = 137, TileSide = WordGuessGame.TileSide;

    private static readonly string[] Rows = ["QWERTYUIOP", "ASDFGHJKL", "ZXCVBNM"];

    public static WordGuessScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Word guess");
        var game = desk.Add<WordGuessGame>();
        var screen = desk.Add<WordGuessScreen>(screen => screen.Game = game);

        var view = new Node("Lines", desk);
        // Hang is given the middle of the view, hence half the height on top of LinesTop: 226 +
        // 555 = 781 below the upper edge.
        view.Rect.Hang(new(0.5f, 1), new(0.5f), new(0, -LinesTop - LinesHeight / 2), new(WordGuessBoard.Width, LinesHeight));
        var lines = Node.At("Board", view, 0, 0, WordGuessBoard.Width, LinesHeight);
        game.Board = lines.Add<WordGuessBoard>();
        game.Board.Clicked += game.Clicked_Cell;
        game.scrollRect = view.Add<ScrollView>(scroll => scroll.Content = lines);
        game.InputBlocker = GameDesk.Blocker(view);

        game.keyColors = Legend(desk);
        // The button shares the legend's place, reaching 4 units beyond it above and below (1346
        // to 1450).
        game.submitButton = PushButton.Build(desk, StringTable.Get("WordGuess_submit"), (World.Width - 640) / 2, LegendTop - 4, 640, Theme.Action, height: 104);
        game.submitButton.TakesFocus = false;
        game.submitButton.Clicked += game.Clicked_Submit;
        game.submitButtonText = game.submitButton.Node.GetBelow<Text>();
        game.keyboardContainer = Node.At("Keyboard", desk, 0, KeysTop, World.Width, 3 * RowStep);
        game.keyboardLetters = Keyboard(game.keyboardContainer, game);
        // Starts out on the same area as the keyboard; LayFound moves it later.
        game.foundText = Lay.Words(desk, "", Theme.Margin, KeysTop, World.Width - 2 * Theme.Margin, 3 * RowStep, Theme.Title, Theme.Ink, Face.Fraunces700, TextAlign.Centre);
        game.foundText.Wrap = true;
        game.LayFound = foot =>
        {
            // The foot is measured from the middle of the lines' view, so a foot of 100 puts the
            // text at 781 + 100 = 881. It then fills the height down to the helpers.
            var top = LinesTop + LinesHeight / 2 + foot;
            game.foundText.Rect.Place(Theme.Margin, top, World.Width - 2 * Theme.Margin, GameDesk.HelpersTop - top);
        };
        // One button goes to two places: the game's own field and its list of helpers.
        game.Helpers = [game.helpButton_HelpMe = GameDesk.Helper(desk, 0, 1, StringTable.Get("WordGuess_helpme"), "wand", "HelperCost", Transactions.Helper.Help, "helpme", game.Clicked_HelpMe)];
        return screen;
    }

    /// <summary>The view that draws tiles.</summary>
    public static WordGuessGame BuildMiniature(Node parent)
    {
        var node = Node.At("Word guess miniature", parent, 0, 0, TileSide, TileSide);
        // The node is switched off before its parts are added, and is still off when the game is
        // returned.
        node.Active = false;
        node.Add<Panel>();
        var board = new Node("Board", node);
        var sign = Node.Filling("Sign", node);
        Lay.Glyph(sign, "wordguess", (TileSide - 680) / 2, 110, 680, Theme.Action);
        return node.Add(new WordGuessGame
        {
            RenderingForTexture = true,
            Board = board.Add<WordGuessBoard>(),
            wordGuessIcon = sign,
            wordGuessIconText = Lay.Words(sign, "", 0, 850, TileSide, 180, 150, Theme.Ink, Face.Figtree700, TextAlign.Centre),
        });
    }

    private static List<WordGuessLetterButton> Keyboard(Node board, WordGuessGame game)
    {
        var keys = new List<WordGuessLetterButton>();
        foreach (var (row, letters) in Rows.Index())
        {
            // Centres each row by itself. The last key has no gap after it, so one gap is given
            // back: ten keys take 10 * 133 - 15 = 1315, seven take 916.
            var left = (World.Width - letters.Length * (KeyWidth + KeyGap) + KeyGap) / 2;
            foreach (var (place, letter) in letters.Index())
            {
                var node = Node.At($"Key {letter}", board, left + place * (KeyWidth + KeyGap), row * RowStep, KeyWidth, KeyHeight);
                var key = node.Add(new WordGuessLetterButton { AssignedLetter = letter });
                key.Button = node.Add<Button>(button =>
                {
                    button.Target = key;
                    button.TakesFocus = false;
                });
                // Each pass of the loop has its own letter, so every handler keeps the letter of
                // its key.
                key.Button.Clicked += () => game.Clicked_EnterLetter(letter);
                keys.Add(key);
            }
        }
        return keys;
    }

    /// <summary>What the colors and signs of the squares say.</summary>
    private static Node Legend(Node desk)
    {
        const float side = 56, gap = 18, between = 64;
        var legend = Node.At("Legend", desk, 0, LegendTop, World.Width, LegendHeight);
        legend.Add<HorizontalGroup>(group =>
        {
            group.Align = Align.MiddleCentre;
            group.Spacing = between;
            group.GivesWidth = true;
        });
        // The second value names the node and also completes the key of the text, as in
        // "WordGuess_right"; renaming it needs a matching string.
        foreach (var (mark, words) in new[] { (GuessMark.Right, "right"), (GuessMark.Elsewhere, "elsewhere"), (GuessMark.Absent, "absent") })
        {
            var entry = Node.At(words, legend, 0, 0, 100, side);
            entry.Add<HorizontalGroup>(group =>
            {
                group.Align = Align.MiddleLeft;
                group.Spacing = gap;
                group.GivesWidth = true;
            });
            var square = Node.At("Mark", entry, 0, 0, side, side);
            // States the square's width to the group, which hands out widths to its entries.
            square.Add<LayoutItem>(item => item.PreferredWidth = side);
            square.Add<Shape>(shape => shape.Paint = (painter, size) =>
            {
                painter.Canvas.DrawRoundRect(0, 0, side, side, 10, 10, painter.Fill(WordGuessColors.Of(mark)));
                WordGuessColors.PaintSign(painter, mark, side / 2, side / 2, 1.3f);
            });
            Lay.Words(entry, StringTable.Get($"WordGuess_{words}"), 0, 0, 10, side, Theme.Label, Theme.Ink);
        }
        return legend;
    }
}
