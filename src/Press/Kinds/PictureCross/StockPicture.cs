namespace Gridwise.Press.Kinds.PictureCross;

/// <summary>A titled picture of the stock, in every size in which it is recognised.</summary>
public sealed record StockPicture(string Title, IReadOnlyList<StockBoard> Boards);
