using Gridwise.Puzzles.Letters;
using Gridwise.Rules.LinkWords;
using SkiaSharp;

namespace Gridwise.Puzzles.LinkWords;

/// <summary>The screen of linked words.</summary>
public static class LinkWordsScene
{
    private const float Width = 1326;
    private const float Left = (World.Width - Width) / 2;
    private const float Top = 226;
    private const float KeysBottom = 1856;
    private const float KeyHeight = 116;
    private const float RowStep = 128;
    private const float Gap = 24;

    public static LinkWordsScreen Build(Node parent)
    {
        var desk = GameDesk.Build(parent, "Link words");
        var game = desk.Node.Add(new LinkWordsGame { Board = new() });
        var screen = desk.Node.Add(new LinkWordsScreen { Game = game });
        var board = Node.At("Board", desk.Board, Left, Top, Width, Width);
        board.Add(game.Board);
        game.Touch = board.Add<TouchBox>();
        game.InputBlocker = GameDesk.Blocker(board);
        var keys = LetterKeys.Build<CrosswordSelectionLetter>(
            desk.Column,
            KeysBottom - KeyHeight,
            KeyHeight,
            LinkWordsContent.MostLetters,
            game.Clicked_Letter
        );
        (keys.SingleHeight, keys.RowHeight, keys.RowStep) = (KeyHeight, KeyHeight, RowStep);
        (keys.LongestRow, keys.InColumn) = (7, (154, 92));
        desk.Printed = () => WideDesk.Around(SKRect.Inflate(game.Board.Area, 5, 5), game.Board.CellSide + 10, 160);
        game.RowsOfKeys = rows =>
        {
            var height = KeyHeight + (rows - 1) * RowStep;
            keys.Rect.Place(0, KeysBottom - height, World.Width, height);
            board.Rect.Place(Left, Top, Width, KeysBottom - height - Gap - Top);
        };
        game.Helpers =
        [
            game.helpButton_RevealErrors = GameDesk.ErrorCheck(desk, 0, 2, "helpme.errors", game.Clicked_CheckForErrors),
            game.helpButton_HelpMe = GameDesk.Helper(
                desk,
                1,
                2,
                StringTable.Get("LinkWords_reveal"),
                "wand",
                "HelperCost",
                Transactions.Helper.Help,
                "helpme.advanced",
                game.Clicked_HelpMe
            ),
        ];
        const float middle = Top + 600;
        game.NoErrors = GameDesk.NoErrors(desk, middle);
        game.completeWithErrorsPanel = Errors(desk, middle);
        return screen;
    }

    /// <summary>Creates the view that draws the puzzle's miniature for page tiles, with the theme above the words.</summary>
    public static LinkWordsGame BuildMiniature(Node parent)
    {
        var node = Node.At("Link words miniature", parent, 0, 0, Width, Width);
        node.Active = false;
        node.Add<Panel>();
        var title = GameDesk.TileTitle(node);
        var board = Node.At("Board", node, 0, GameDesk.TileTitleHeight, Width, Width - GameDesk.TileTitleHeight).Add(new LinkWordsBoard { Miniature = true });
        return node.Add(
            new LinkWordsGame
            {
                RenderingForTexture = true,
                Board = board,
                TitleRenTex = title,
            }
        );
    }

    private static Toast Errors(WideDesk desk, float middle)
    {
        const float width = 900;
        const float height = 220;
        const float inset = 48;
        var card = ToastScene.Card<Toast>(desk.Column, "Errors", middle, width, height, 3.5f);
        card.Words = Lay.Words(card.Node, "", inset, 0, width - 2 * inset, height, Theme.Heading, Theme.Ink, align: TextAlign.Centre);
        card.Words.Wrap = true;
        return card;
    }
}
