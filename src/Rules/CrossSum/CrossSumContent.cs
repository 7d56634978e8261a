namespace Gridwise.Rules.CrossSum;

/// <summary>Reads and writes the stored grid, which is packed into one number: four bits for each of the nine digits, minus one,
/// followed by two bits for each of the twelve operators.</summary>
public static class CrossSumContent
{
    public const int Side = 3;
    public const int Cells = Side * Side;
    public const int Signs = 2 * Side * (Side - 1);

    private const int DigitBits = 4;
    private const int SignBits = 2;

    public static ulong Write(ReadOnlySpan<byte> digits, ReadOnlySpan<Operator> signs)
    {
        ulong packed = 0;
        for (var cell = 0; cell < Cells; cell++)
            packed |= (ulong)(digits[cell] - 1) << DigitBits * cell;
        for (var sign = 0; sign < Signs; sign++)
            packed |= (ulong)signs[sign] << DigitBits * Cells + SignBits * sign;
        return packed;
    }

    /// <summary>Reads the digits row by row. False unless each of 1 to 9 occurs once.</summary>
    public static bool TryRead(ulong packed, out byte[] digits)
    {
        digits = new byte[Cells];
        for (var cell = 0; cell < Cells; cell++)
            digits[cell] = (byte)((packed >> DigitBits * cell & 15) + 1);
        return digits.Order().SequenceEqual(Enumerable.Range(1, 9).Select(static digit => (byte)digit));
    }

    /// <summary>The three rows, followed by the three columns. A row's two operators are stored next to each other, a column's three places apart.</summary>
    public static SumLine[] Lines(ulong packed, byte[] digits)
    {
        var lines = new SumLine[2 * Side];
        for (var line = 0; line < Side; line++)
        {
            lines[line] = Line(Side * line, 1, Sign(2 * line), Sign(2 * line + 1));
            lines[Side + line] = Line(line, Side, Sign(2 * Side + line), Sign(3 * Side + line));
        }
        return lines;

        Operator Sign(int sign) => (Operator)(packed >> DigitBits * Cells + SignBits * sign & 3);

        SumLine Line(int first, int step, Operator firstSign, Operator secondSign) =>
            new(
                first,
                first + step,
                first + 2 * step,
                firstSign,
                secondSign,
                SumLine.TotalOf(digits[first], firstSign, digits[first + step], secondSign, digits[first + 2 * step])
            );
    }
}
