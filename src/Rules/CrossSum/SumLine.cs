namespace Gridwise.Rules.CrossSum;

/// <summary>A row or column of a cross sum: three cells, calculated from first to last without operator precedence, and their total.</summary>
/// <param name="First">The index of the first cell.</param>
public readonly record struct SumLine(int First, int Second, int Last, Operator FirstSign, Operator SecondSign, int Total)
{
    /// <summary>Whether these digits give the total. Intermediate results can be fractions, which aren't rounded.</summary>
    public bool IsRight(int first, int second, int last)
    {
        var (over, under) = Work(Work((first, 1), FirstSign, second), SecondSign, last);
        return over == Total * under;
    }

    /// <summary>Calculates a line's total with integer division.</summary>
    public static int TotalOf(int first, Operator firstSign, int second, Operator secondSign, int last) =>
        Work(Work(first, firstSign, second), secondSign, last);

    /// <summary>Whether all results in the line are whole numbers.</summary>
    public static bool IsWhole(int first, Operator firstSign, int second, Operator secondSign, int last) =>
        (firstSign != Operator.divide || first % second == 0) && (secondSign != Operator.divide || Work(first, firstSign, second) % last == 0);

    public static int Work(int value, Operator sign, int digit) =>
        sign switch
        {
            Operator.add => value + digit,
            Operator.subtract => value - digit,
            Operator.multiply => value * digit,
            _ => value / digit,
        };

    private static (int Over, int Under) Work((int Over, int Under) value, Operator sign, int digit) =>
        sign switch
        {
            Operator.add => (value.Over + digit * value.Under, value.Under),
            Operator.subtract => (value.Over - digit * value.Under, value.Under),
            Operator.multiply => (value.Over * digit, value.Under),
            _ => (value.Over, value.Under * digit),
        };
}
