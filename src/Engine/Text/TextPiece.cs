using SkiaSharp;

namespace Gridwise.Engine;

/// <summary>A part of a text that is drawn at once: letters of one font and colour, a picture, or a line through either.</summary>
/// <param name="Area">The area, relative to the line's start and its baseline.</param>
internal sealed record TextPiece(int Line, int Start, int End, SKRect Area, Color? Color, SKTextBlob? Letters = null, string? Picture = null);
