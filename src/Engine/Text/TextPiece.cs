using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>Letters of one font and colour, a picture, or a stroke through either.</summary>
/// <param name="Area">Measured from the line's start and its baseline.</param>
internal sealed record TextPiece(int Line, int Start, int End, SKRect Area, Color? Color, SKTextBlob? Letters = null, string? Picture = null);
