using System.Globalization;
using Gridwise.Platform;
using Gridwise.Server.Letters;
using Gridwise.Server.Running;

namespace Gridwise.Server.Commands;

internal sealed class LettersCommand : IServerCommand
{
    private const string From = "from";

    private const int LineLength = 100;
    private const int MostAtOnce = 100;

    public string Name => "letters";

    public string Words => "[NUMBER | from NUMBER]";

    public string Purpose => "lists players who are waiting for an answer, or prints a letter with its attachments";

    public async Task Run(string[] words, IServiceProvider services, TextWriter output)
    {
        var box = services.GetRequiredService<LetterBox>();
        if (words is [var word])
        {
            var found = await box.Read(ReadNumber(word));
            await Print(found, output);
            await output.WriteLineAsync("\nEarlier saves");
            if (!await BackupsCommand.Print(found.Letter.Owner, services, output))
                await output.WriteLineAsync("There are none.");
        }
        else if (words is [] or [From, _])
        {
            var (found, next) = await box.Waiting(words.Length == 0 ? 0 : ReadNumber(words[1]), MostAtOnce);
            foreach (var (letter, all) in found)
            {
                var more = all > 1 ? $"  (and {all - 1} more)" : "";
                await output.WriteLineAsync($"{letter.Number, 5}  {PlainText.Date(letter.Written)}  {PlainText.Brief(TextOf(letter.Text), LineLength)}{more}");
            }
            if (next is not null)
                await output.WriteLineAsync($"There are more: {Name} {From} {next}");
            else if (found.Count == 0)
                await output.WriteLineAsync("No letter waits for an answer.");
        }
        else
            throw ServerCommands.Misspelt(this);
    }

    internal static int ReadNumber(string word) =>
        int.TryParse(word, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new RefusedException($"\"{word}\" is no letter's number.");

    private static async Task Print((SentLetter Letter, List<Data.StoredDocument> All) found, TextWriter output)
    {
        var (letter, all) = found;
        await output.WriteLineAsync(
            $"Letter {letter.Number} of {PlainText.Brief(letter.Name.Length > 0 ? letter.Name : "a player", LineLength)}, account {letter.Owner}"
        );
        foreach (var document in all)
        {
            var isAnswer = document.Path.IndexOf('/', Letter.Folder.Length) >= 0;
            await output.WriteLineAsync($"\n{PlainText.Date(document.Written)}, {(isAnswer ? "answered" : "written")}:");
            await output.WriteLineAsync(PlainText.Of(isAnswer ? document.Text! : TextOf(document.Text!)));
        }
        if (Letter.Read(letter.Text) is not { } whole)
            return;
        await output.WriteLineAsync();
        foreach (var (name, value) in whole.Facts)
            await output.WriteLineAsync($"{PlainText.Brief(name, LineLength)}: {PlainText.Brief(value, LineLength)}");
        foreach (var (topic, lines) in whole.Log)
        {
            await output.WriteLineAsync($"\n{PlainText.Brief(topic, LineLength)}");
            foreach (var line in lines)
                await output.WriteLineAsync($"  {PlainText.Brief(line, 2 * LineLength)}");
        }
    }

    /// <summary>The letter's text. If the document has another format, returns it unchanged.</summary>
    private static string TextOf(string document) => Letter.Read(document)?.Text ?? document;
}
