using System.Globalization;
using Gridwise.Press.Database;
using Gridwise.Press.Publishing;
using Microsoft.Data.Sqlite;

namespace Gridwise.Press;

/// <summary>The command that publishes printed databases, so that games can download them.</summary>
public static class PublishCommand
{
    public const string Usage = """
        publish FILE... --to FOLDER [--from YEAR-MONTH-DAY] [--game 1.2]
                                                        publishes issues and data files to all games that read this folder; --from sets
                                                        the first day, --game the oldest version of the game that gets them;
                                                        what you publish again keeps both
        """;

    public static void Run(CommandArguments arguments, TextWriter notes)
    {
        var folder = arguments.Text("to") is { Length: > 0 } to ? to : throw new CommandException("Name the folder to publish into: --to FOLDER.");
        if (arguments.Words.Count == 0)
            throw new CommandException(Usage);
        DateTime from = default;
        if (arguments.Text("from") is { } day && !DateTime.TryParseExact(day, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out from))
            throw new CommandException($"\"{day}\" is no day; write it like 2027-03-01.");
        if (arguments.Text("game") is { } version && !Version.TryParse(version, out _))
            throw new CommandException($"\"{version}\" is no version; write it like 1.2.");
        foreach (var file in arguments.Words)
        {
            try
            {
                foreach (var entry in PublishedFolder.Publish(file, folder, DateTime.UtcNow, from, arguments.Text("game")))
                    notes.WriteLine(
                        $"Published {entry.Title ?? entry.DataName} from {entry.Filename}."
                            + (entry.GoLiveDate > DateTime.Now ? $" Players get it on {entry.GoLiveDate:yyyy-MM-dd}." : "")
                    );
            }
            catch (Exception exception) when (exception is SqliteException or InvalidDataException or IOException or UnauthorizedAccessException)
            {
                throw new CommandException($"{file} can't be published. {ContentDatabase.Describe(exception)}");
            }
        }
    }
}
