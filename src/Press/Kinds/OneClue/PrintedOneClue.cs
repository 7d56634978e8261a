using Gridwise.Press.Words;
using Gridwise.Rules;
using Gridwise.Rules.OneClue;

namespace Gridwise.Press.Kinds.OneClue;

/// <summary>A small crossword whose only clue is a picture. When a picture is used again, other answers are preferred.</summary>
public sealed class PrintedOneClue : CardKind<PictureScene>
{
    private const int Width = 11;
    private const int Height = 8;

    /// <summary>The number of answers on the easiest and on the hardest page.</summary>
    private const int Fewest = 5;
    private const int Most = 9;

    private const int PerMonth = 12;

    /// <summary>How often the answers are laid out before another scene is used.</summary>
    private const int Tries = 200;

    /// <summary>Answers are listed by how noticeable they are in the picture, and chance moves them back by up to this many places.</summary>
    private const int Chance = 6;

    private static readonly CachedData<Deck<PictureScene>> scenes = new(() => new("scenes", WordStock.Scenes, static scene => scene.Title, PerMonth));

    public override PuzzleType Type => PuzzleType.OneClue;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, Width)];

    public override string Stock => "scenes";

    protected override Deck<PictureScene> DeckOf(PrintedSize size) => scenes.Value;

    protected override PrintedPuzzle? Print(PictureScene scene, PrintedSize size, PrintContext desk)
    {
        var wanted = (int)Math.Round(double.Lerp(Fewest, Most, desk.Demand));
        for (var tries = 0; tries < Tries; tries++)
        {
            if (Lay(scene, wanted, desk) is { } answers)
                return Set(scene, answers);
        }
        return null;
    }

    private static PlacedAnswer[]? Lay(PictureScene scene, int wanted, PrintContext desk)
    {
        // When a scene is used again, prefer the other half of the answers.
        var round = desk.Round;
        var texts = scene
            .Answers.Index()
            .OrderBy(answer => answer.Index + desk.Random.Next(Chance) + ((answer.Index + round) % 2 == 0 ? 0 : Chance))
            .Select(static answer => answer.Item)
            .DistinctBy(static text => WordStem.Of(text))
            .Take(wanted)
            .ToDictionary(static text => text.Replace(" ", "", StringComparison.Ordinal));
        var laid = WordLayout.Lay([.. texts.Keys], Width, Height, desk.Random, 20);
        if (laid.Count < Math.Max(Fewest, wanted - 1))
            return null;
        // Put the answers across first, so that they are selected first where two answers cross.
        PlacedAnswer[] answers =
        [
            .. laid.OrderBy(static word => !word.Across)
                .ThenBy(static word => word.Y)
                .ThenBy(static word => word.X)
                .Select(word => new PlacedAnswer(word.X, word.Y, word.Across, texts[word.Word])),
        ];
        return IsFine(answers) ? answers : null;
    }

    /// <summary>Whether every answer has a letter that no difficulty reveals: one that is neither its first nor in a crossing.</summary>
    private static bool IsFine(PlacedAnswer[] answers)
    {
        if (OneClueContent.Grid(answers) is null)
            return false;
        var cells = answers.SelectMany(static answer => answer.RunIn(Width).Cells).CountBy(static cell => cell).ToDictionary();
        return answers.All(answer => answer.RunIn(Width).Cells.Skip(1).Any(cell => cells[cell] == 1));
    }

    private PrintedPuzzle Set(PictureScene scene, PlacedAnswer[] answers)
    {
        var hardness = Math.Clamp((double)(answers.Length - Fewest) / (Most - Fewest), 0, 1);
        return new([new("Image", scene.ReadPicture()), new("Grid", OneClueContent.Write(answers))], scene.Title, hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = OneClueContent.Grid(answers)!.Value.Width,
                    ["title"] = scene.Title,
                    ["answers"] = string.Join(", ", answers.Select(static answer => answer.Text)),
                    ["solution"] = OneClueContent.Grid(answers)!.Value.Cells,
                },
        };
    }
}
