/*
 * Registers a scene for each sample game, with a header above it. Register pairs a puzzle type
 * with a screen builder, a sample function and an optional first move, and the generic Add turns
 * these into a scene. TModel ties builder, sample and move to the same model type, so a mismatch
 * doesn't compile. The game starts in the ShowAtStart callback, after screen and header are built.
 */
using Gridwise.Games.NoughtsCrosses;
using Gridwise.Games.PictureCross;
using Gridwise.Games.Sudoku;

namespace Gridwise.Scenes.Gallery;

/// <summary>Games under way, each alone with a sample puzzle, to be looked at without a magazine around them.</summary>
public static class GameGallery
{
    /// <summary>
    /// Shared by all the samples: it goes to the model, the game and the header's title, which must
    /// agree.
    /// </summary>
    private const int SampleID = 17;

    public static void Register()
    {
        // Add passes the general GameView, so each move casts it to the game that its builder
        // makes.
        Add("Sudoku", PuzzleType.Sudoku, SudokuScene.Build, SudokuSamples.Sudoku, static game => ((SudokuGame)game).Clicked_Cell(7 + 16 * 4));
        Add("Killer Sudoku", PuzzleType.KillerSudoku, SudokuScene.Build, SudokuSamples.KillerSudoku, static game => ((SudokuGame)game).Clicked_Cell(2 + 16 * 4));
        Add("Noughts and crosses", PuzzleType.NoughtsCrosses, NoughtsScene.Build, NoughtsSamples.NoughtsCrosses, static game => ((NoughtXGame)game).Begin_Touch_Cell(21));
        Add("Picture-cross", PuzzleType.PictureCross, PictureCrossScene.Build, PictureCrossSamples.Colored);
        Add("Picture-cross hint", PuzzleType.PictureCross, PictureCrossScene.Build, PictureCrossSamples.Colored, static game => ((PictureCrossGame)game).Clicked_HelpMe());
        Add("Picture-cross in ink", PuzzleType.PictureCross, PictureCrossScene.Build, PictureCrossSamples.InInk);
        Add("Picture-cross solved", PuzzleType.PictureCross, PictureCrossScene.Build, PictureCrossSamples.Solved);
    }

    /// <param name="build">The game's builder.</param>
    /// <param name="sample">A model with some progress, made when the scene is.</param>
    /// <param name="play">What the player does first.</param>
    private static void Add<TModel>(string name, PuzzleType type, Func<Node, GameScreen<TModel>> build, Func<TModel> sample, Action<GameView<TModel>>? play = null)
        where TModel : PuzzleData => SceneList.Add(name, () =>
    {
        var scene = Node.Filling(name);
        var screen = build(scene);
        var header = HeaderScene.Build(scene, Header.BarMode.Game);
        scene.Add<ShowAtStart>(start => start.Show = () =>
        {
            // The sample function is called here and not in Register, so no model is made for a
            // scene that isn't opened.
            var (game, model) = (screen.Game, sample());
            model.ID = SampleID;
            game.puzzleType = type;
            game.PlayGame(SampleID, model);
            // The header follows PlayGame and gets the same model, so that its title and undo
            // belong to the game on show.
            header.SetGameScreen(screen);
            header.SetTitle(game.TitleOf(model), SampleID, model.Difficulty);
            header.EnableUndo(model);
            // Comes last, because a move needs a running game. Null means that the sample is shown
            // as it is.
            play?.Invoke(game);
        });
        return scene;
    });
}
