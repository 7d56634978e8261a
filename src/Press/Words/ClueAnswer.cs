namespace Gridwise.Press.Words;

/// <summary>An answer with its clues.</summary>
/// <param name="Text">As it is written, in capitals: ICE CREAM, TIC-TAC-TOE.</param>
/// <param name="Clues">In turn one that says what it is, and one that makes the reader think twice.</param>
public sealed record ClueAnswer(string Text, params IReadOnlyList<string> Clues)
{
    /// <summary>What stands in the grid: ICECREAM.</summary>
    public string Letters { get; } = string.Concat(Text.Where(char.IsAsciiLetterUpper));

    /// <summary>A number from 0 to 65,535 that its letters draw, and keep: answers are dealt by it, so that new ones don't move the others.</summary>
    public int Lot { get; } = Draw(Text);

    public bool IsPhrase => Letters.Length < Text.Length;

    /// <summary>How its length is written behind the clue: "8", "3,5", "3-3-3".</summary>
    public string LengthText
    {
        get
        {
            var length = new System.Text.StringBuilder();
            var count = 0;
            foreach (var sign in Text)
            {
                if (char.IsAsciiLetterUpper(sign)) count++;
                else if (sign is ' ' or '-')
                {
                    length.Append(count).Append(sign == ' ' ? ',' : '-');
                    count = 0;
                }
            }
            return length.Append(count).ToString();
        }
    }

    /// <summary>True for this share of all answers, 0 to 1: always the same ones, and more as it grows.</summary>
    public bool IsAmong(double share) => Lot * 7919L % 65536 < share * 65536;

    public static bool IsSharp(int clue) => clue % 2 == 1;

    private static int Draw(string text)
    {
        var lot = 2166136261;
        foreach (var letter in text) lot = (lot ^ letter) * 16777619;
        return (int)((lot ^ lot >> 15) * 2246822519 >> 16);
    }
}
