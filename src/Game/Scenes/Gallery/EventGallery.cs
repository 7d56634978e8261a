/*
 * Registers scenes for two kinds of event, each with a sample made on the spot: a word stack,
 * fresh or solved, and a jigsaw of two sizes. The screen is built first, and the ShowAtStart
 * callback then creates the event, brings it to the wanted state and hands it to the screen.
 * Garden turns rows of text into the puzzle for the stacks.
 */
using System.Numerics;
using Gridwise.Events.Jigsaw;
using Gridwise.Events.WordStack;
using Gridwise.Press.Events;
using Gridwise.Rules.WordStack;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows the screens on which events are played.</summary>
public static class EventGallery
{
    public static void Register()
    {
        SceneList.Add("Event.Stack", static () => BuildStack(false));
        SceneList.Add("Event.Stack.Solved", static () => BuildStack(true));
        // With 4 per side the pieces are numbered 0 to 15. Eleven are laid in four groups, and 3,
        // 7, 10, 12 and 13 are not laid.
        AddJigsaw("Event.Jigsaw", 4, [0, 1, 2, 4, 5, 8, 9], [14, 15], [11], [6]);
        // Range gives 0 to 62, so piece 63 alone lies apart from the rest.
        AddJigsaw("Event.Jigsaw.Large", 8, [.. Enumerable.Range(0, 63)], [63]);
    }

    /// <summary>Adds a jigsaw with this number of pieces per side. The groups are pieces already joined on the table.</summary>
    private static void AddJigsaw(string name, byte side, params int[][] groups) => SceneList.Add(name, () =>
        {
            var scene = Node.Filling("Event");
            var board = JigsawScene.Build(scene);
            scene.Add<ShowAtStart>(start =>
                start.Show = () =>
                {
                    var printed = PrintedEvent.All.First(static kind => kind.Type == PuzzleEventType.JIGSAW).Print(0);
                    (printed.PuzzleData[0], printed.PuzzleData[1]) = (side, side);
                    var held = JigsawEvent.Sample(printed.PuzzleData);
                    held.Create(1, DateTime.Today, DateTime.Today.AddDays(8), printed.Title, "", "", 0, 0);
                    // One place per group, so a jigsaw can have at most four groups. All pieces of
                    // a group are laid at the same place, which is what joins them.
                    Vector2[] places = [new(92, 96), new(292, 308), new(316, 128), new(146, 140)];
                    for (var i = 0; i < groups.Length; i++)
                        foreach (var piece in groups[i])
                            held.Table.Lay(piece, places[i]);
                    board.Show(held);
                }
            );
            return scene;
        });

    private static Node BuildStack(bool solved)
    {
        var scene = Node.Filling("Event");
        var game = WordStackScene.Build(scene);
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                var held = new WordStackEvent();
                // Add a second stack, so that the event isn't finished after the first.
                for (var index = 0; index < 2; index++)
                    held.Puzzles.Add(new(Garden(), index));
                held.Puzzles[0].RevealBlocks();
                game.PlayPuzzle(held, held.Puzzles[0]);
                // Finds the words anew on every pass, since drawing one changes the stack, and
                // draws the first until the game accepts no more. Without solved, the loop doesn't
                // run.
                while (solved && game.CanDraw)
                    game.Drawn(held.Puzzles[0].FindWords()[0]);
            }
        );
        return scene;
    }

    /// <summary>
    /// Gives every letter of every word the column and row of a cell in the text. The words use up
    /// all 30 letters of the rows, so a change to one array needs a matching change to the other.
    /// </summary>
    private static StackPuzzle Garden()
    {
        string[] rows = ["PSHEDGE", "IPPADE", "LNONDE", "URREF", "T OSE", "   BE"];
        string[] words = ["BEE", "ROSE", "FERN", "POND", "TULIP", "SPADE", "HEDGE"];
        var cells = rows.SelectMany(static (row, y) => row.Select((letter, x) => (Letter: letter, Column: x, Row: y))).ToList();
        return new("In the Garden", 1, 1, 8, 6, [.. words.Select(word => (word, word.Select(Take).ToArray()))]);

        (int, int) Take(char letter)
        {
            // Takes the first cell left with this letter, row by row, and removes it so that it
            // isn't used twice. For BEE, B gives (3, 5), the first E (3, 0) and the next (6, 0). A
            // letter that is missing would give (0, 0), the default of the tuple.
            var cell = cells.Find(cell => cell.Letter == letter);
            cells.Remove(cell);
            return (cell.Column, cell.Row);
        }
    }
}
