using System.Globalization;

namespace Gridwise.Start;

/// <summary>The options from the command line.</summary>
public sealed class StartOptions
{
    public const string Help = """
        Gridwise, a daily puzzle magazine.

          --scene NAME       start only this scene instead of the game
          --list-scenes      list all scenes
          --data FOLDER      store saves, settings and content here
          --share FOLDER     from now on, share the save with your other computers through this folder; "none" stops that
          --feed FOLDER      from now on, read new issues, events and notices from this folder; with "none", from "feed" beside the saves
          --check FOLDER     check such a folder, and list everything that games can't use
          --server ADDRESS   from now on, use this server for accounts and new content; "none" stops that
          --hosted ADDRESS   from now on, read prices and settings from config/google.json at this web address; "none" stops that
          --language NAME    from now on, use this language, if there is a translation
          --size WxH         set the size of the window or picture
          --date YYYY-MM-DD  play on another day; add a time like this: 2026-12-24T18:30
          --shot FILE.png    save a picture of the scene without opening a window
          --after SECONDS    how long to run the scene before taking the picture (2)
          --remind           show the reminder that is due, without opening a window
          --debug            also write the log to the terminal, and open the developer panel (F12) if this game was built with it
          --help             print this text
          --link ADDRESS     open an event (qvxl://events/ID) or a gift (qvxl://gifting/CODE), in a game that is already open if there is one;
                             everything after the address is ignored
        """;

    public string? Scene { get; private set; }

    public bool ListScenes { get; private set; }

    public string? DataFolder { get; private set; }

    /// <summary>The folder through which the player's computers share the save. Empty to stop sharing, null for no change.</summary>
    public string? SharedFolder { get; private set; }

    /// <summary>The folder with new content. Empty for the default one, null for no change.</summary>
    public string? FeedFolder { get; private set; }

    /// <summary>The folder with a feed to check.</summary>
    public string? CheckedFeed { get; private set; }

    /// <summary>The address of the magazine's server. Empty for the default one, null for no change.</summary>
    public string? ServerAddress { get; private set; }

    /// <summary>The address of the hosted configuration. Empty for the file beside the saves, null for no change.</summary>
    public string? HostedAddress { get; private set; }

    /// <summary>The player's language by its English name; null for no change.</summary>
    public string? Language { get; private set; }

    public (int Width, int Height)? Size { get; private set; }

    public DateTime? Date { get; private set; }

    public string? Shot { get; private set; }

    public double After { get; private set; } = 2;

    public bool Debug { get; private set; }

    /// <summary>An address for the game to open, or empty.</summary>
    public string Link { get; private set; } = "";

    /// <summary>Whether the desktop has started the closed game to show reminders.</summary>
    public bool Reminds { get; private set; }

    public bool WantsHelp { get; private set; }

    /// <summary>Reads the command line. Throws an <see cref="ArgumentException"/> with an explanation if that is invalid.</summary>
    public static StartOptions Parse(IReadOnlyList<string> arguments)
    {
        var options = new StartOptions();
        for (var i = 0; i < arguments.Count; i++)
        {
            var name = arguments[i];
            switch (name)
            {
                case "--scene":
                    options.Scene = Value();
                    break;
                case "--list-scenes":
                    options.ListScenes = true;
                    break;
                case "--data":
                    options.DataFolder = Path.GetFullPath(Value());
                    break;
                case "--share":
                    options.SharedFolder = FolderOrNone();
                    break;
                case "--feed":
                    options.FeedFolder = FolderOrNone();
                    break;
                case "--check":
                    options.CheckedFeed = Path.GetFullPath(Value());
                    break;
                case "--server":
                    options.ServerAddress = ReadServer(Value());
                    break;
                case "--hosted":
                    options.HostedAddress = ReadAddress(Value());
                    break;
                case "--language":
                    options.Language = Value();
                    break;
                case "--size":
                    options.Size = ReadSize(Value());
                    break;
                case "--date":
                    options.Date = ReadDate(Value());
                    break;
                case "--shot":
                    options.Shot = Path.GetFullPath(Value());
                    break;
                case "--after":
                    options.After = ReadSeconds(Value());
                    break;
                case "--remind":
                    options.Reminds = true;
                    break;
                case "--debug":
                    options.Debug = true;
                    break;
                case "--help" or "-h":
                    options.WantsHelp = true;
                    break;
                case "--link":
                    // Ignore everything after the address. It comes from a web page or a letter, and must not add other options.
                    // If the game is started from the menu, there is no address.
                    options.Link = i + 1 < arguments.Count ? arguments[i + 1] : "";
                    return options;
                // Macs add a number when a downloaded program is started for the first time.
                case ['-', 'p', 's', 'n', '_', ..]:
                    break;
                default:
                    throw new ArgumentException($"\"{name}\" is no option.");
            }

            string FolderOrNone() => Value() is var folder && folder == "none" ? "" : Path.GetFullPath(folder);

            string Value() => ++i < arguments.Count ? arguments[i] : throw new ArgumentException($"{name} needs a value.");
        }
        return options;
    }

    private static string ReadServer(string text) =>
        text == "none" ? ""
        : Platform.Server.ServerAddress.TryParse(text, out _) ? text
        : throw new ArgumentException($"\"{text}\" is no server's address; copy all of what the server has printed.");

    private static string ReadAddress(string text) =>
        text == "none" ? ""
        : Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https" ? text
        : throw new ArgumentException($"\"{text}\" is no web address.");

    private static (int, int) ReadSize(string text)
    {
        var parts = text.Split('x');
        if (
            parts.Length == 2
            && int.TryParse(parts[0], out var width)
            && int.TryParse(parts[1], out var height)
            && width is >= 16 and <= 8192
            && height is >= 16 and <= 8192
        )
            return (width, height);
        throw new ArgumentException($"\"{text}\" is no size such as 810x1080.");
    }

    /// <summary>Without a time, the date means its morning.</summary>
    private static DateTime ReadDate(string text) =>
        DateTime.TryParseExact(text, "yyyy-MM-dd", CultureInfo.InvariantCulture, DateTimeStyles.None, out var day) ? day.AddHours(9)
        : DateTime.TryParseExact(text, "yyyy-MM-dd'T'HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out var minute) ? minute
        : throw new ArgumentException($"\"{text}\" is no date such as 2026-10-14.");

    private static double ReadSeconds(string text) =>
        double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 0 and <= 3600
            ? seconds
            : throw new ArgumentException($"\"{text}\" is no number of seconds.");
}
