using Gridwise.Press.Kinds;

namespace Gridwise.Puzzles.Framework;

/// <summary>A kind of puzzle as the game knows it: how it is read from its content, and what plays it. <see cref="PuzzleKinds.All"/> lists them.</summary>
public abstract class GameKind : ModelKind
{
    /// <summary>Builds the screen that plays it.</summary>
    public abstract PuzzleScreen MakeScreen(Node games);

    /// <summary>Builds the view that draws the miniatures of tiles.</summary>
    public abstract PuzzleRenderer MakeMiniature(Node games);

    /// <summary>Shows a worked board of the help page as the game does; false where digits and letters on white will do.</summary>
    /// <param name="rows">The signs of each row; one with a plus before it belongs to the step that the caption explains.</param>
    public virtual bool BuildHelp(Node board, IReadOnlyList<string[]> rows) => false;

    /// <summary>Lists its samples among the scenes that can be run alone.</summary>
    /// <param name="makeHeader">Builds the header that games share.</param>
    public abstract void RegisterSamples(Func<Node, Header> makeHeader);
}

/// <summary>The same with its model typed, which is what a game derives from.</summary>
public abstract class GameKind<TModel> : GameKind where TModel : PuzzleData, new()
{
    private const int SampleID = 17;

    /// <summary>Puzzles under way, for the gallery and for whoever builds the game.</summary>
    public virtual IEnumerable<Sample<TModel>> Samples => [];

    /// <summary>Fills a new model; false when the row makes no sense. An unusable save leaves the start position.</summary>
    protected abstract bool Read(TModel model, PuzzleType type, ContentRow row, byte[]? save, int completion);

    protected abstract GameScreen<TModel> BuildScreen(Node games);

    protected abstract GameView<TModel> BuildMiniature(Node games);

    public sealed override PuzzleData? Read(PuzzleType type, int id, ContentRow row, byte[]? save, int completion)
    {
        var model = new TModel { ID = id };
        return Read(model, type, row, save, completion) ? model : null;
    }

    public sealed override PuzzleScreen MakeScreen(Node games) => BuildScreen(games);

    public sealed override PuzzleRenderer MakeMiniature(Node games) => BuildMiniature(games);

    public sealed override void RegisterSamples(Func<Node, Header> makeHeader)
    {
        foreach (var sample in Samples) SceneList.Add(sample.Name, () => BuildSample(sample, makeHeader));
    }

    /// <summary>A puzzle fresh from the press, for a sample.</summary>
    protected TModel Printed(PuzzleType type, int side, PuzzleDifficulty difficulty = PuzzleDifficulty.Hard, int seed = 1)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        var row = new ContentRow(kind.Print(kind.Sizes.First(size => size.Side == side), PrintDesk.ForOne(seed)).Columns);
        return (TModel)Read(type, SampleID, row, null, -(int)difficulty)!;
    }

    private Node BuildSample(Sample<TModel> sample, Func<Node, Header> makeHeader)
    {
        var scene = Node.Filling(sample.Name);
        var screen = BuildScreen(scene);
        var header = makeHeader(scene);
        scene.Add<ShowAtStart>(start => start.Show = () =>
        {
            var (game, model) = (screen.Game, sample.Model());
            model.ID = SampleID;
            screen.PrepareKind(sample.Type, model.SubType);
            game.puzzleType = sample.Type;
            game.PlayGame(SampleID, model);
            header.SetGameScreen(screen);
            screen.PuzzleID = SampleID;
            screen.ShowIn(header, model);
            sample.Play?.Invoke(game);
        });
        return scene;
    }
}

/// <summary>A puzzle under way, to be looked at without a magazine around it.</summary>
/// <param name="Name">The name of its scene.</param>
/// <param name="Model">Made when the scene is.</param>
/// <param name="Play">What the player does first.</param>
public sealed record Sample<TModel>(string Name, PuzzleType Type, Func<TModel> Model, Action<GameView<TModel>>? Play = null) where TModel : PuzzleData;
