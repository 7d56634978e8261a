/*
 * Builds a Codeword screen on its own, with an undo panel at the left and a reveal for the easy
 * start. Build creates and connects the parts, and the ShowAtStart callback then prints a sample
 * puzzle, reads it back as a model and starts the game. The panel and the game must share that one
 * model, so that undo acts on the moves being played.
 */
using Gridwise.Press.Kinds;
using Gridwise.Puzzles.Codeword;
using Gridwise.Puzzles.Spare;

namespace Gridwise.Scenes.Gallery;

/// <summary>Shows a game without the magazine, and beside it a panel to undo moves and the letters given at an easy start.</summary>
public static class GameAloneScene
{
    private const int SampleID = 17;

    private const float PanelWidth = 260;
    private const float PanelHeight = 300;
    private const float Tab = 72;

    public static Node Build()
    {
        var scene = Node.Filling("Game alone");
        var screen = CodewordScene.Build(scene);
        var panel = SidePanel(scene);
        // Lets the screen follow each undo or redo made in the panel.
        panel.doneReUndo += screen.RedoUndoDone;
        var reveal = scene.Add(new StandaloneDifficultyReveal { gameScreen = screen, Wipe = ToastScene.BuildWipe(scene) });
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                var kind = PrintedKinds.All.First(static kind => kind.Type == PuzzleType.Codeword);
                // The puzzle is printed for a fixed ID in the last of the kind's sizes, and its
                // columns are then read like stored content. No content has to be loaded first.
                var row = new ContentRow(kind.Print(kind.Sizes[^1], PrintContext.ForOne(SampleID)).Columns);
                var model = (PuzzleData_Codeword)PuzzleKinds.Find(PuzzleType.Codeword)!.Read(PuzzleType.Codeword, SampleID, row, null, 0)!;
                // Comes before the next line, which copies the model's difficulty to the screen,
                // and before the game starts.
                model.SetDifficultyLevel(PuzzleDifficulty.Easy);
                (screen.Game.puzzleType, screen.PuzzleID, screen.puzzleDifficulty) = (PuzzleType.Codeword, SampleID, model.Difficulty);
                screen.Game.PlayGame(SampleID, model);
                screen.Game.OnEntered();
                // The panel was built without a model, so it gets one before its options are
                // opened below.
                panel.puzzleData = model;
                // Needs the running game, since the reveal works on the same screen.
                reveal.WipeOn_SpeedPlay();
                panel.Clicked_UndoOptions();
            }
        );
        return scene;
    }

    private static UndoPanel SidePanel(Node scene)
    {
        // The sheet is 332 wide: 260 for the buttons, then 72 for the tab at its right end.
        var sheet = Lay.Card(scene, "Undo panel", 0, 0, PanelWidth + Tab, PanelHeight, Theme.RadiusLarge).Node;
        // Replaces the place given to Card: the sheet now sits at the middle of the scene's left
        // edge, whatever the scene's height.
        sheet.Rect.Attach(new(0, 0.5f), new(0, 0.5f), default, new(PanelWidth + Tab, PanelHeight));
        var tab = Lay.Area(sheet, "Tab", PanelWidth, 0, Tab, PanelHeight, Theme.Chosen, Theme.RadiusMedium);
        // Centred in the tab: (72 - 56) / 2 = 8 across and (300 - 56) / 2 = 122 down.
        var arrow = Lay.Glyph(tab.Node, "undo", 8, (PanelHeight - 56) / 2, 56, Theme.Ink);
        var (undo, redo) = (RoundButton.Build(sheet, "undo", 84, 24, true), RoundButton.Build(sheet, "redo", 84, 160, true));
        var panel = scene.Add(
            new UndoPanel
            {
                undoPanel = sheet.Rect,
                undoArrow = arrow.Rect,
                undoButton = undo,
                redoButton = redo,
            }
        );
        tab.Node.Add<Button>(button => button.Target = tab).Clicked += panel.Clicked_UndoOptions;
        undo.Clicked += panel.Clicked_Undo;
        redo.Clicked += panel.Clicked_Redo;
        return panel;
    }
}
