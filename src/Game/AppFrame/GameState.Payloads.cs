using System.Globalization;
using System.Text.Json;

namespace Gridwise.AppFrame;

/// <summary>Queues commands from outside until the player is idle and no screen is changing.</summary>
public sealed partial class GameState
{
    /// <summary>The scheme of the game's links, such as "qvxl://events/12".</summary>
    private const string Scheme = "qvxl://";

    private const string KeptKey = "WaitingAddresses";

    private const float RestBeforePayloads = 0.5f;

    /// <summary>World-local, as the link that has started the game arrives before any component exists.</summary>
    private static readonly WorldLocal<Queue<(string Key, string Value)>> Cached = new(static () => []);

    private static Queue<(string Key, string Value)> cachedPayloads => Cached.Value;

    /// <summary>Takes a command from a notice ("Notice.Clicked"), an advert ("Advert.Clicked") or a reminder ("NM.HandleUsedNotification").
    /// Runs it at once if possible.</summary>
    public void ReceivedPayload(string from, string key, string value, bool forceCache = false)
    {
        if (from is not ("Notice.Clicked" or "Advert.Clicked" or "NM.HandleUsedNotification"))
        {
            World.Log.Warn($"{from} may not give commands.");
            return;
        }
        if (!forceCache && CanProcessPayload())
            Actions.Process(key, value);
        else
            cachedPayloads.Enqueue((key, value));
    }

    /// <summary>Takes a link. It can only open an event or a gift, or report which reminder was clicked.</summary>
    public static void ReceivedDeepLink(string link)
    {
        link = link.ToLowerInvariant();
        if (!link.StartsWith(Scheme, StringComparison.Ordinal))
            return;
        Firebase_Crashlytics.SetCustomKey("DEEPLINK", link);
        World.LastLink = link;
        if ((NumberAfter("/qvxl-") ?? NumberAfter("/events/")) is { } id)
            cachedPayloads.Enqueue(("open.event", id));
        if (NumberAfter("/reminders/") is { } number)
            cachedPayloads.Enqueue(("lnid", number));
        if (NumberAfter("/gifting/") is { } code)
            cachedPayloads.Enqueue(("open.gift", code));

        string? NumberAfter(string part)
        {
            if (link.IndexOf(part, StringComparison.Ordinal) is not (>= 1 and var at))
                return null;
            var digits = string.Concat(link[(at + part.Length)..].TakeWhile(char.IsAsciiDigit));
            return int.TryParse(digits, NumberStyles.None, CultureInfo.InvariantCulture, out _) ? digits : null;
        }
    }

    /// <summary>Whether a command can run now. An open notice or menu doesn't prevent that, but a question does.</summary>
    public static bool CanProcessPayload() =>
        instance?.ready == true && !IsSwitching() && !World.Input.IsClosed && Layers.Top is { Kind: not LayerKind.Question };

    /// <summary>Opens a panel of the home screen, from wherever the player is.</summary>
    public void GotoHUB(HUBMode mode)
    {
        if (Screens is not { } screens)
            return;
        screens.notices?.Hide();
        screens.currencyPanel?.Close();
        screens.screen_HUB?.ScreenHeader?.HideMorePanel();
        screens.screen_dailyPage?.ScreenHeader?.HideMorePanel();
        if (state == STATE.SwitchingToHUB)
            return;
        // Show the requested panel, and not the issue that the player comes from.
        screens.screen_HUB?.ClearDefaultIssue();
        screens.GoHome(mode);
    }

    /// <summary>Opens an event that is currently running. For a future event, it opens its web page if the publisher has any; for a past one,
    /// nothing.</summary>
    public void GotoEVENT(int eventID)
    {
        if (PuzzleEvents.Instance is not { } events)
            return;
        if (events.FindWaiting(eventID) is { } waiting)
        {
            MessageQueue.Enqueue(waiting.Title, waiting.BuildEntryText());
            return;
        }
        events.GetEventStatus(eventID, out _, out var active, out var completed, out var ended);
        if (active && !completed)
            GotoHUB(HUBMode.Challenges);
        else if (!active && !completed && !ended && WebBrowser.FindPage(Settings.EventAddress.Value) is { } host)
            ScreenTransitions.ShowWebPage(new Uri(host, string.Create(CultureInfo.InvariantCulture, $"/qvxl-{eventID}")).AbsoluteUri);
    }

    /// <summary>Saves queued links, so that they are opened after the game restarts for another save.
    /// Commands from notices and adverts are dropped, as they were meant for the old save.</summary>
    private void KeepAddresses()
    {
        string[][] waiting =
        [
            .. cachedPayloads
                .Where(static payload => payload.Key is "open.event" or "open.gift")
                .Select(static payload => new[] { payload.Key, payload.Value }),
        ];
        if (waiting.Length > 0)
            World.Preferences.SetString(KeptKey, JsonSerializer.Serialize(waiting));
    }

    private void TakeUpAddresses()
    {
        if (World.Preferences.GetString(KeptKey) is not { Length: > 0 } kept)
            return;
        World.Preferences.Delete(KeptKey);
        foreach (var payload in JsonSerializer.Deserialize<string[][]>(kept)!)
            cachedPayloads.Enqueue((payload[0], payload[1]));
    }

    private void dispatchPayloads()
    {
        if (cachedPayloads.Count == 0 || IsStarting() || World.Input.StillSeconds <= RestBeforePayloads || !CanProcessPayload())
            return;
        while (cachedPayloads.TryDequeue(out var payload))
            Actions.Process(payload.Key, payload.Value);
    }
}
