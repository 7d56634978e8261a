namespace Gridwise.Press.Words;

/// <summary>An answer with its clues.</summary>
/// <param name="Text">The answer in capitals, such as ICE CREAM or TIC-TAC-TOE.</param>
/// <param name="Clues">The clues, alternating between a direct one and one that needs some thought.</param>
public sealed record ClueAnswer(string Text, params IReadOnlyList<string> Clues)
{
    /// <summary>The letters in the grid, such as ICECREAM.</summary>
    public string Letters { get; } = string.Concat(Text.Where(char.IsAsciiLetterUpper));

    /// <summary>A fixed number from 0 to 65,535, calculated from the text.
    /// It determines when the answer is used, so that new answers don't affect others.</summary>
    public int Lot { get; } = Draw(Text);

    public bool IsPhrase => Letters.Length < Text.Length;

    /// <summary>The length as printed after the clue, such as "8", "3,5" or "3-3-3".</summary>
    public string LengthText
    {
        get
        {
            var length = new System.Text.StringBuilder();
            var count = 0;
            foreach (var sign in Text)
            {
                if (char.IsAsciiLetterUpper(sign))
                    count++;
                else if (sign is ' ' or '-')
                {
                    length.Append(count).Append(sign == ' ' ? ',' : '-');
                    count = 0;
                }
            }
            return length.Append(count).ToString();
        }
    }

    /// <summary>Whether the answer belongs to this share of all answers, from 0 to 1. A larger share includes all answers of a smaller one.</summary>
    public bool IsAmong(double share) => Lot * 7919L % 65536 < share * 65536;

    public static bool IsSharp(int clue) => clue % 2 == 1;

    private static int Draw(string text)
    {
        var lot = 2166136261;
        foreach (var letter in text)
            lot = (lot ^ letter) * 16777619;
        return (int)((lot ^ lot >> 15) * 2246822519 >> 16);
    }
}
