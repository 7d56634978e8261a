using Gridwise.Press.Kinds;

namespace Gridwise.Puzzles.Framework;

/// <summary>Describes a kind of puzzle for the game: how to load it from the content, and how to play it. <c>PuzzleKinds.All</c> lists all of them.</summary>
public abstract class GameKind : ModelKind
{
    /// <summary>Creates the game's screen.</summary>
    public abstract PuzzleScreen MakeScreen(Node games);

    /// <summary>Creates the view that draws miniatures for page tiles.</summary>
    public abstract PuzzleRenderer MakeMiniature(Node games);

    /// <summary>Creates an example board for a help page. False if the page should show the signs as plain text instead.</summary>
    /// <param name="rows">The signs of each row. A plus in front marks those that belong to the step that the caption explains.</param>
    public virtual bool BuildHelp(Node board, IReadOnlyList<string[]> rows) => false;

    /// <summary>Registers the samples as scenes, so that they can be started separately.</summary>
    /// <param name="makeHeader">Creates the header that all games share.</param>
    public abstract void RegisterSamples(Func<Node, Header> makeHeader);
}

/// <summary>The base class of all kinds, with the type of their puzzle data.</summary>
public abstract class GameKind<TModel> : GameKind
    where TModel : PuzzleData, new()
{
    private const int SampleID = 17;

    /// <summary>Started puzzles for the gallery and for development.</summary>
    public virtual IEnumerable<Sample<TModel>> Samples => [];

    /// <summary>Loads a puzzle into a new object. False if the content is invalid. If only the save is invalid, the puzzle starts from the beginning.</summary>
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
        foreach (var sample in Samples)
            SceneList.Add(sample.Name, () => BuildSample(sample, makeHeader));
    }

    /// <summary>A newly printed puzzle for a sample.</summary>
    protected TModel Printed(PuzzleType type, int side, PuzzleDifficulty difficulty = PuzzleDifficulty.Hard, int seed = 1)
    {
        var kind = PrintedKinds.All.First(kind => kind.Type == type);
        var row = new ContentRow(kind.Print(kind.Sizes.First(size => size.Side == side), PrintContext.ForOne(seed)).Columns);
        return (TModel)Read(type, SampleID, row, null, -(int)difficulty)!;
    }

    private Node BuildSample(Sample<TModel> sample, Func<Node, Header> makeHeader)
    {
        var scene = Node.Filling(sample.Name);
        var screen = BuildScreen(scene);
        var header = makeHeader(scene);
        scene.Add<ShowAtStart>(start =>
            start.Show = () =>
            {
                var (game, model) = (screen.Game, sample.Model());
                model.ID = SampleID;
                screen.PrepareKind(sample.Type, model.SubType);
                game.puzzleType = sample.Type;
                game.PlayGame(SampleID, model);
                header.SetGameScreen(screen);
                screen.PuzzleID = SampleID;
                screen.ShowIn(header, model);
                game.OnEntered();
                sample.Play?.Invoke(game);
            }
        );
        return scene;
    }
}

/// <summary>A started puzzle, to be shown without the rest of the magazine.</summary>
/// <param name="Name">The name of its scene.</param>
/// <param name="Model">Creates the puzzle.</param>
/// <param name="Play">The player's first actions.</param>
public sealed record Sample<TModel>(string Name, PuzzleType Type, Func<TModel> Model, Action<GameView<TModel>>? Play = null)
    where TModel : PuzzleData;
