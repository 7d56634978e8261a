using System.Globalization;
using System.Text;
using Gridwise.Platform;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Stores analytics events and sends them to the publisher if the player has agreed. If the player withdraws that, it has them deleted there.
/// For developers it only writes the file.</summary>
public sealed class Firebase_Analytics : Component
{
    public const string FileName = "measured.jsonl";

    /// <summary>Which save the events in the file are about.</summary>
    private const string SaveKey = "MeasuredSave";

    private const float SendEvery = 300;

    /// <summary>How long to wait after the server has refused events.</summary>
    private static readonly TimeSpan Rest = TimeSpan.FromHours(1);

    private static readonly LiveComponent<Firebase_Analytics> Live = new();

    private static ReadOnlySpan<byte> Parameters => "\"parameters\":"u8;

    private readonly Queue<string> latest = [];
    private Account? player;
    private DateTime last;
    private DateTime refused;
    private Task sending = Task.CompletedTask;
    private string state = "Nothing was sent yet";

    public static Firebase_Analytics? Instance => Live.Value;

    /// <summary>Whether anything is written at all.</summary>
    public static bool Initialized => MayBeSent || Firebase_Database.Debugging;

    public MeasuredFile File { get; private set; } = null!;

    private static bool MayBeSent =>
        PrivacyFlow.Instance?.IsOn(Purpose.HowYouPlay) == true && Firebase_AutoSetup.RemoteSettings.analytics && Settings.Analytics_Firebase.Value;

    /// <summary>Records an event, if recording is allowed.</summary>
    public static void LogEvent(string name, ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        if (Initialized && Instance is { } service)
            service.Write(name, parameters);
    }

    /// <summary>Called when the player has agreed. Events from before that are deleted.</summary>
    public void Begin() => File.Clear();

    /// <summary>Called when the player no longer agrees. Deletes all events, here and on the server.</summary>
    public void End()
    {
        File.Clear();
        if (player is not null)
            NoteTelling();
        Look();
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        Analytics.Writer.Value = LogEvent;
        File = new MeasuredFile(Path.Combine(World.Options.DataFolder, FileName), World.Log.WarnOnce);
        World.Developer.Add("Measuring", DrawDeveloperPage, DeveloperLayer.Services);
        var world = World;
        world.Log.Failed += (where, problem) => world.Post(() => Firebase_Crashlytics.LogCaughtException(where, problem));
    }

    protected override void OnStarted()
    {
        if (Firebase_Auth.Instance is { } accounts)
        {
            accounts.handler_SignedIn += UserHasSignedIn;
            accounts.handler_SignedOut += UserHasSignedOut;
        }
        StartTimer(Look, SendEvery, SendEvery);
    }

    /// <summary>Whether the publisher may have events from this account.
    /// Stored until they have been deleted there, however long the server is out of reach.</summary>
    private bool HasTold => World.Preferences.Has(TellingKey);

    /// <summary>Events are deleted on the server if the player has withdrawn consent, but not just because the publisher has turned analytics off.</summary>
    private bool MustForget => HasTold && PrivacyFlow.Instance?.HasAgreed(Purpose.HowYouPlay) != true;

    private string TellingKey => $"Measured.{player?.Id}";

    private void UserHasSignedIn(Account account)
    {
        // Events of this computer's anonymous account now belong to the player, if the save does.
        var told = player is { Provider: Account.Device } && HasTold && !CloudSaveManager.IsOfAnother;
        player = account;
        if (told)
            NoteTelling();
        Look();
    }

    private void UserHasSignedOut(Account account)
    {
        File.Clear();
        player = null;
    }

    private void NoteTelling() => World.Preferences.SetInt(TellingKey, 1);

    /// <summary>Deletes the file if it is about another save, so that one player's events aren't sent as another's.
    /// It may have grown after the switch, while the previous game was still closing.</summary>
    private void LeaveOutOthers()
    {
        var save = CloudSaveManager.currentPlayerIdentifier;
        if (World.Preferences.GetString(SaveKey, SaveOwners.First) == save)
            return;
        File.Clear();
        World.Preferences.SetString(SaveKey, save);
    }

    private void Write(string name, ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        LeaveOutOthers();
        var now = World.Clock.Date.ToUniversalTime();
        // The server identifies events by their time, so each needs its own. Databases store microseconds.
        now = now.AddTicks(-(now.Ticks % TimeSpan.TicksPerMicrosecond));
        last = now > last || last - now > Rest ? now : last.AddMicroseconds(1);
        var line = AnalyticsEventLogger.Write(last, name, parameters);
        File.Add(line);
        if (!Firebase_Database.Debugging)
            return;
        latest.Enqueue(
            string.Create(
                CultureInfo.InvariantCulture,
                $"{World.Clock.Date:HH:mm:ss} {name} {Encoding.UTF8.GetString(line.Span[(line.Span.IndexOf(Parameters) + Parameters.Length)..^2])}"
            )
        );
        if (latest.Count > 100)
            latest.Dequeue();
    }

    private void Look()
    {
        // Before the save has been loaded, the player's consent isn't known.
        if (!LoadGridwise.GamePlaying || CloudSaveManager.IsOfAnother)
            return;
        if (Initialized)
            LeaveOutOthers();
        else
            File.Clear();
        // Developers want to keep every line in the file, and aren't players.
        var wanted = MayBeSent ? !Firebase_Database.Debugging : MustForget;
        if (wanted && player is not null && sending.IsCompleted && Firebase_App.Server is { } server)
            sending = Send(server).Unattended();
    }

    private async Task Send(IMeasurements publisher)
    {
        try
        {
            while (MayBeSent && (World.Clock.Date - refused).Duration() > Rest && await SendSome(publisher)) { }
            // The player may have withdrawn consent while events were being sent.
            if (MustForget)
                await Forget(publisher);
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            state = problem.Message;
            if (problem is ServerException { OutOfReach: false })
                refused = World.Clock.Date;
        }
    }

    private async Task Forget(IMeasurements publisher)
    {
        var key = TellingKey;
        await publisher.Forget(World.Outside);
        World.Preferences.Delete(key);
        state = "The publisher has forgotten everything";
    }

    /// <summary>Sends the next events; false if nothing is left or sending is no longer allowed.</summary>
    private async Task<bool> SendSome(IMeasurements publisher)
    {
        var (era, sender) = (File.Era, player);
        var (lines, length) = await File.Read(Measurement.MostAtOnce);
        if (length == 0 || era != File.Era || sender != player || !MayBeSent)
            return false;
        NoteTelling();
        try
        {
            if (lines.Count > 0)
                await publisher.Send(lines, World.Outside);
        }
        catch (ServerException refusal) when (refusal.Reason is "BadRequest" or "Unreadable" or "TooLarge")
        {
            // Drop these events: they would be refused every time, and block all later ones.
            World.Log.WarnOnce($"The publisher can't use {lines.Count} measurements. {refusal.Message}");
        }
        await File.Drop(length, era);
        state = string.Create(CultureInfo.InvariantCulture, $"{lines.Count} sent at {World.Clock.Date:HH:mm:ss}");
        return lines.Count == Measurement.MostAtOnce;
    }

    private void DrawDeveloperPage()
    {
        var written = Initialized ? $"Written to {FileName} beside the save" : "Nothing is written";
        CP.Text($"{written}{(MayBeSent ? "" : "; the player hasn't agreed, so nothing is sent")}. {state}.");
        if (MayBeSent && player is not null && Firebase_App.Server is { } server && ImGui.Button("Send now") && sending.IsCompleted)
            sending = Send(server).Unattended();
        foreach (var line in latest.Reverse())
            CP.Text(line);
    }
}
