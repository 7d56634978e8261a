using System.Collections.Concurrent;
using Gridwise.Press.Pictures;
using Gridwise.Rules;
using Gridwise.Rules.PictureBlock;

namespace Gridwise.Press.Kinds.PictureBlock;

/// <summary>Colored pictures divided into blocks. Each block shows its size as a number.</summary>
public sealed class PrintedPictureBlock : CardKind<StockPicture>
{
    private const int LargestBlock = 12;

    /// <summary>How many divisions are compared, for small and for large pictures. The best one is as hard as demanded and has few single cells.</summary>
    private const int FewCuts = 2;
    private const int ManyCuts = 4;

    /// <summary>Pictures with a larger share of small blocks are left to other kinds of puzzle.</summary>
    private const double MostSmall = 0.4;

    /// <summary>Caches the share of small blocks for each picture.</summary>
    private static readonly ConcurrentDictionary<byte[,], double> smallShares = new();

    public override PuzzleType Type => PuzzleType.PictureBlock;

    public override IReadOnlyList<PrintedSize> Sizes { get; } = [new(0, 10), new(1, 15), new(2, 20)];

    public override IReadOnlyList<PrintedSize> FirstSizes { get; } = [new(0, 5), new(0, 8)];

    public override string Stock => PictureStock.Name;

    protected override Deck<StockPicture> DeckOf(PrintedSize size) => PictureStock.Deck(size.Side);

    protected override bool Suits(StockPicture picture, PrintedSize size, double demand) =>
        picture.HasAreas
        && smallShares.GetOrAdd(
            picture.Cells,
            static (_, picture) => new BlockCutter(picture.OnGround().Cells, LargestBlock, new SeededRandom(1)).SmallShare(),
            picture
        ) <= MostSmall;

    protected override PrintedPuzzle Print(StockPicture picture, PrintedSize size, PrintContext desk)
    {
        picture = picture.OnGround();
        var cutter = new BlockCutter(picture.Cells, LargestBlock, desk.Random);
        var (blocks, proof) = Enumerable
            .Range(0, size.Side <= 10 ? FewCuts : ManyCuts)
            .Select(_ => cutter.Cut())
            .MinBy(cut =>
                Math.Abs(Hardness(cut.Proof, size.Side) - desk.Demand) + 4.0 * cut.Blocks.Count(static block => block.Area.Size == 1) / cut.Blocks.Count
            );
        var hardness = Hardness(proof, size.Side);

        KeyValuePair<string, object?>[] columns =
        [
            new("Title", picture.Title),
            new("Width", (long)size.Side),
            new("Height", (long)size.Side),
            new("Data", BlocksContent.Write(picture.Colors, [.. blocks.Select(static block => block with { Color = block.Color - 1 })])),
        ];
        return new(columns, picture.Title, hardness)
        {
            Describe = () =>
                new()
                {
                    ["size"] = size.Side,
                    ["solution"] = string.Join(
                        ' ',
                        blocks.Select(static block => $"{block.Area.Left},{block.Area.Top},{block.Area.Right},{block.Area.Bottom}")
                    ),
                    ["given"] = string.Join(' ', blocks.Select(static block => $"{block.NumberX},{block.NumberY}:{block.Area.Size}")),
                },
        };
    }

    private static double Hardness(BlockProof proof, int side) =>
        0.5 * Math.Clamp((proof.Choice - 2) / 5, 0, 1) + 0.5 * Math.Clamp((proof.Rounds - 2) / (0.5 * side), 0, 1);
}
