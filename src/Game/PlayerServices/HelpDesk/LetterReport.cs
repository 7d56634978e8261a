using System.Globalization;
using System.Net;
using System.Text;
using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>Saves a letter as a web page on this computer, for a game without a help desk.</summary>
public static class LetterReport
{
    /// <summary>The folder beside the saves.</summary>
    public const string Folder = "letters";

    /// <returns>The folder with the page.</returns>
    public static string Save(Letter letter, string dataFolder, DateTime now)
    {
        var folder = Directory.CreateDirectory(Path.Combine(dataFolder, Folder)).FullName;
        var path = Path.Combine(folder, now.ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture) + ".html");
        try
        {
            File.WriteAllText(path, Write(letter));
        }
        catch (IOException)
        {
            // Don't leave an incomplete page behind.
            File.Delete(path);
            throw;
        }
        return folder;
    }

    /// <summary>Builds the page. All texts are escaped.</summary>
    private static string Write(Letter letter)
    {
        var page = new StringBuilder("<!doctype html>\n<html>\n<meta charset=\"utf-8\">\n<title>Gridwise</title>\n<body>\n");
        page.Append(CultureInfo.InvariantCulture, $"<pre style=\"white-space:pre-wrap\">{Safe(letter.Text)}</pre>\n<table>\n");
        foreach (var (name, value) in letter.Facts)
            page.Append(CultureInfo.InvariantCulture, $"<tr><th align=\"left\">{Safe(name)}<td>{Safe(value)}\n");
        page.Append("</table>\n");
        foreach (var (topic, lines) in letter.Log)
            page.Append(CultureInfo.InvariantCulture, $"<h3>{Safe(topic)}</h3>\n<pre>{Safe(string.Join('\n', lines))}</pre>\n");
        return page.Append("</body>\n</html>\n").ToString();
    }

    private static string Safe(string text) => WebUtility.HtmlEncode(text);
}
