using Gridwise.Events.WordStack;
using Gridwise.Rules.WordStack;

namespace Gridwise.Scenes.Gallery;

/// <summary>The screens on which events are played.</summary>
public static class EventGallery
{
    public static void Register() => SceneList.Add("Event.Stack", () =>
    {
        var scene = Node.Filling("Event");
        var game = WordStackScene.Build(scene);
        scene.Add<ShowAtStart>(start => start.Show = () =>
        {
            var held = new WordStackEvent();
            // The second one keeps the event from its end.
            for (var index = 0; index < 2; index++) held.Puzzles.Add(new(Garden(), index));
            held.Puzzles[0].RevealBlocks();
            game.PlayPuzzle(held, held.Puzzles[0]);
        });
        return scene;
    });

    private static StackPuzzle Garden()
    {
        string[] rows = ["PSHEDGE", "IPPADE", "LNONDE", "URREF", "T OSE", "   BE"], words = ["BEE", "ROSE", "FERN", "POND", "TULIP", "SPADE", "HEDGE"];
        var cells = rows.SelectMany(static (row, y) => row.Select((letter, x) => (Letter: letter, Column: x, Row: y))).ToList();
        return new("In the Garden", 1, 1, 8, 6, [.. words.Select(word => (word, word.Select(Take).ToArray()))]);

        (int, int) Take(char letter)
        {
            var cell = cells.Find(cell => cell.Letter == letter);
            cells.Remove(cell);
            return (cell.Column, cell.Row);
        }
    }
}
