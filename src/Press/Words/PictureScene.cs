namespace Gridwise.Press.Words;

/// <summary>A picture, and what comes to mind at its sight.</summary>
/// <param name="Answers">What can be seen stands first. An answer can hold blanks.</param>
public sealed record PictureScene(int Number, string Title, IReadOnlyList<string> Answers)
{
    /// <summary>The picture as a file.</summary>
    public byte[] ReadPicture()
    {
        using var picture = WordStock.Open($"scenes/{Number}.jpg");
        var bytes = new byte[picture.Length];
        picture.ReadExactly(bytes);
        return bytes;
    }
}
