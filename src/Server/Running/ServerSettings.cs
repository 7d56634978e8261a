using System.Net;
using MimeKit;
using Npgsql;

namespace Gridwise.Server.Running;

/// <summary>The settings that a publisher can change: on the command line, in environment variables (GRIDWISE_SERVER_DATABASE),
/// or in settings.json in the server's folder. The defaults work for a server at home.</summary>
public sealed class ServerSettings
{
    private const string DatabaseFile = "server.db";
    private const string FeedFolder = "feed";
    private const string SettingsFile = "settings.json";
    private const string Environments = "GRIDWISE_SERVER_";

    /// <summary>The folder for everything that the server creates: its database, its certificate and the feed.</summary>
    public string Folder { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "gridwise-server");

    /// <summary>The addresses on which the server listens. Behind a proxy, use "http://127.0.0.1:5080".</summary>
    public string Urls { get; set; } = "https://*:5443";

    /// <summary>The connection string of a PostgreSQL database, such as "Host=localhost;Username=magazine".
    /// Without it, the server uses a database file.</summary>
    public string? Database { get; set; }

    /// <summary>The folder in which the press publishes.</summary>
    public string Feed
    {
        get => field ?? Path.Combine(Folder, FeedFolder);
        set;
    }

    /// <summary>The name and contact of the publisher, for the game's privacy policy.</summary>
    public string? Publisher { get; set; }

    /// <summary>The address by which browsers reach the server. Needed for links in e-mails, and for signing in with other services.</summary>
    public string? PublicAddress { get; set; }

    /// <summary>The mail server, such as "smtp://user:password@example.org:587".</summary>
    public string? Mail { get; set; }

    /// <summary>The sender's address of e-mails.</summary>
    public string? MailFrom { get; set; }

    /// <summary>The address of a reverse proxy on another computer. The server trusts it to report the callers' addresses.</summary>
    public string? Proxy { get; set; }

    /// <summary>How many sign-ins and registrations per minute are allowed for one address, on average.</summary>
    public int AccountCalls { get; set; } = 20;

    /// <summary>The megabytes of disk space that are reserved for the saves of existing players.</summary>
    public int Reserve { get; set; } = 1_000;

    /// <summary>The external services with which players can sign in, by name.</summary>
    public Dictionary<string, ProviderSettings> Providers { get; set; } = [];

    public string DatabasePath => Path.Combine(Folder, DatabaseFile);

    public bool SendsMail => PublicAddress is not null && Mail is not null && MailFrom is not null;

    /// <summary>Reads all settings. If one is unknown or invalid, throws an exception that names it.</summary>
    public static ServerSettings Read(string[] arguments)
    {
        var settings = Read(new ConfigurationBuilder());
        settings = Read(new ConfigurationBuilder().AddJsonFile(Path.GetFullPath(Path.Combine(settings.Folder, SettingsFile)), true));
        settings.Check();
        return settings;

        ServerSettings Read(IConfigurationBuilder sources)
        {
            var found = sources.AddEnvironmentVariables(Environments).AddCommandLine(arguments).Build();
            var unknown = Unknown<ServerSettings>(found)
                .Concat(found.GetSection(nameof(Providers)).GetChildren().SelectMany(Unknown<ProviderSettings>))
                .FirstOrDefault();
            if (unknown is not null)
                throw new FormatException($"There is no setting \"{unknown}\"; docs/server.md tells of all.");
            try
            {
                return found.Get<ServerSettings>(static binder => binder.ErrorOnUnknownConfiguration = true) ?? new ServerSettings();
            }
            catch (InvalidOperationException problem)
            {
                // Use this message, as the inner exception names the value, but not the setting.
                throw new FormatException(problem.Message);
            }
        }

        static IEnumerable<string> Unknown<T>(IConfiguration found) =>
            found
                .GetChildren()
                .Where(static setting =>
                    !typeof(T).GetProperties().Any(known => known.CanWrite && known.Name.Equals(setting.Key, StringComparison.OrdinalIgnoreCase))
                )
                .Select(static setting => setting.Path);
    }

    public void MakeFolders()
    {
        Directory.CreateDirectory(Folder);
        // Only create the default folder. Another one may be on a computer that isn't running yet.
        if (Path.GetDirectoryName(Feed) == Path.GetDirectoryName(Path.Combine(Folder, FeedFolder)))
            Directory.CreateDirectory(Feed);
    }

    /// <summary>Settings that have no effect because another one is missing.</summary>
    public IEnumerable<string> Unfinished()
    {
        if (Mail is not null && MailFrom is null)
            yield return "No mail is sent: MailFrom isn't set.";
        if (PublicAddress is not null)
            yield break;
        if (Mail is not null)
            yield return "No mail is sent: its links need a PublicAddress.";
        if (Providers.Count > 0)
            yield return "Nobody can sign in with another service: that needs a PublicAddress.";
    }

    /// <summary>Checks the settings at the start. Otherwise, the first player would notice the mistake.</summary>
    private void Check()
    {
        Expect(
            Urls.Split(';').All(static url => IsAddress(url.Replace("*", "any").Replace("+", "any"), "http", "https")),
            "Urls has to be like http://127.0.0.1:5080."
        );
        Expect(Database is null || IsDatabase(Database), "Database has to be like Host=localhost;Username=magazine;Password=...;Database=magazine.");
        Expect(IsAddress(PublicAddress, "https", "http"), "PublicAddress has to be like https://magazine.example.org.");
        Expect(IsAddress(Mail, "smtp", "smtps"), "Mail has to be like smtp://user:password@mail.example.org:587.");
        Expect(MailFrom is null || MailboxAddress.TryParse(MailFrom, out _), "MailFrom has to be an e-mail address.");
        Expect(AccountCalls > 0, "AccountCalls has to be 1 or more.");
        Expect(Reserve >= 0, "Reserve has to be a number of megabytes.");
        Expect(Proxy is null || IPAddress.TryParse(Proxy, out _), "Proxy has to be the number of a computer, like 192.168.1.5.");

        static bool IsAddress(string? text, params string[] schemes) =>
            text is null || Uri.TryCreate(text, UriKind.Absolute, out var address) && schemes.Contains(address.Scheme) && address.Host.Length > 0;

        static bool IsDatabase(string text)
        {
            try
            {
                return new NpgsqlConnectionStringBuilder(text).Host is { Length: > 0 };
            }
            catch (Exception problem) when (problem is ArgumentException or KeyNotFoundException or FormatException or InvalidCastException)
            {
                return false;
            }
        }

        static void Expect(bool sound, string rule)
        {
            if (!sound)
                throw new FormatException(rule);
        }
    }
}

/// <summary>An external OAuth service for signing in. For well-known services, the addresses can be left out.</summary>
public sealed class ProviderSettings
{
    public string ClientId { get; set; } = "";

    public string ClientSecret { get; set; } = "";

    public string? AuthorizationEndpoint { get; set; }

    public string? TokenEndpoint { get; set; }

    public string? UserInformationEndpoint { get; set; }

    public string? Scope { get; set; }
}
