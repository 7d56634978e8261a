using System.Globalization;

namespace Gridwise.Games.Framework;

/// <summary>Small whole numbers as text, made once: boards paint hundreds of them in a frame.</summary>
public static class Digits
{
    private static readonly string[] Known = [.. Enumerable.Range(0, 100).Select(static number => number.ToString(CultureInfo.InvariantCulture))];

    public static string Text(int number) => (uint)number < (uint)Known.Length ? Known[number] : number.ToString(CultureInfo.InvariantCulture);
}
