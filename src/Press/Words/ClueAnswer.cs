namespace Gridwise.Press.Words;

/// <summary>An answer with two clues.</summary>
/// <param name="Text">As it is written, in capitals: ICE CREAM, TIC-TAC-TOE.</param>
/// <param name="Plain">Says what it is.</param>
/// <param name="Sharp">Makes the reader think twice.</param>
public sealed record ClueAnswer(string Text, string Plain, string Sharp)
{
    /// <summary>What stands in the grid: ICECREAM.</summary>
    public string Letters { get; } = string.Concat(Text.Where(char.IsAsciiLetterUpper));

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
}
