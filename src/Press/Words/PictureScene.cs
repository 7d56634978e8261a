namespace Gridwise.Press.Words;

/// <summary>A picture with words that describe it, or are associated with it.</summary>
/// <param name="Answers">The words. Things visible in the picture come first. They may contain blanks.</param>
public sealed record PictureScene(int Number, string Title, IReadOnlyList<string> Answers)
{
    /// <summary>Reads the picture file.</summary>
    public byte[] ReadPicture()
    {
        using var picture = WordStock.Open($"scenes/{Number}.jpg");
        var bytes = new byte[picture.Length];
        picture.ReadExactly(bytes);
        return bytes;
    }
}
