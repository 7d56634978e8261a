using System.Globalization;
using System.Text.Json;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>Exchanges messages with the publisher: sends letters and survey answers, and receives answers, gifts and payments.
/// What can't be sent yet waits on this computer, separately for each player.</summary>
public sealed class HelpshiftAssistant : Component
{
    /// <summary>Seconds between checks for new messages.</summary>
    private const float pollForCountChanges = 10;

    /// <summary>While the game is idle, only one check in so many is made.</summary>
    private const int Asleep = 6;

    private static readonly LiveComponent<HelpshiftAssistant> Live = new();

    /// <summary>The version up to which the account's documents have been read.
    /// Every save raises it, so it is only stored when something has arrived for the player; otherwise storing it would cause the next save.</summary>
    private (string Account, long Version) seen = ("", 0);
    private int polls;
    private Task<bool> exchange = Task.FromResult(false);

    public static HelpshiftAssistant? Instance => Live.Value;

    /// <summary>The preferences key of the current player's queue. The queue isn't part of the shared save, as it only concerns this computer.</summary>
    private static string Key => KeyOf(CloudSaveManager.currentPlayerIdentifier);

    private static Notices? Centre => ScreenTransitions.instance?.notices;

    public void Send(Letter letter) => Send(Letter.Folder + World.Clock.Date.ToString("yyyyMMdd-HHmmss-fffffff", CultureInfo.InvariantCulture), letter.Write());

    /// <summary>Queues a document for the publisher, and sends it as soon as possible.</summary>
    public void Send(string path, string text)
    {
        Change(desk => desk.Letters.Add(new Document(path, text, World.Clock.Date.ToUniversalTime().Ticks)));
        GameSaveManager.instance?.ForceSave();
        Look();
    }

    /// <summary>Shows a gift from the account; false if there is no such gift, or the server can't be asked now.</summary>
    public async Task<bool> Open(int gift)
    {
        if (Offer(gift))
            return true;
        // A check that is already running may have begun before the gift arrived.
        while (!exchange.IsCompleted)
            await exchange;
        Look();
        if (!Firebase_Auth.SignedIn || !await exchange)
            return false;
        if (Offer(gift))
            return true;
        World.Log.WarnOnce($"This account has no gift {gift}.");
        return false;
    }

    public void Look()
    {
        if (exchange.IsCompleted)
            exchange = Exchange().Unattended();
    }

    /// <summary>Moves the queue along when the player switches to another save. Messages since that save was written are fetched again.</summary>
    public static void MoveTo(string save)
    {
        var desk = Read();
        (desk.Account, desk.Seen) = ("", 0);
        World.Preferences.SetString(KeyOf(save), JsonSerializer.Serialize(desk));
        World.Preferences.Delete(Key);
    }

    protected override void OnCreated() => Live.Value = this;

    protected override void OnStarted()
    {
        World.Developer.Add("Letters", DrawDeveloperPage, DeveloperLayer.Services);
        if (Firebase_App.Available)
            StartTimer(Poll, pollForCountChanges, pollForCountChanges);
        if (Firebase_Auth.Instance is { } accounts)
            accounts.handler_SignedIn += _ =>
            {
                Gifts.ContentChanged();
                Look();
            };
    }

    /// <summary>Checks for answers only while the window has the focus.</summary>
    protected override void OnFocusChanged(bool focused)
    {
        if (!Firebase_App.Available)
            return;
        StopTimer(Poll);
        if (focused)
            StartTimer(Poll, 0, pollForCountChanges);
        polls = 0;
    }

    private void Poll()
    {
        if (polls++ % Asleep == 0 || !World.Sleeps)
            Look();
    }

    private static string KeyOf(string save) => $"HelpDesk.{save}";

    private static bool Offer(int gift)
    {
        if ((Read().Gifts.Find(document => document.Path == Gifting.PathOf(gift))?.Text ?? Centre?.FindGift(gift)) is not { } text)
            return false;
        if (HelpshiftAttachmentObject.Read(text, gift) is { } record)
            HelpshiftGiftedPopup.Offer(record, Gifts.OccasionOf(gift));
        return true;
    }

    /// <summary>Sends what is queued, deletes gifts that were paid, and fetches new documents; false if the server doesn't answer.</summary>
    private async Task<bool> Exchange()
    {
        if (
            Centre is null
            || !LoadGridwise.GamePlaying
            || Firebase_App.Server is not { } server
            || Firebase_Auth.Instance?.User is not { } user
            || CloudSaveManager.IsOfAnother
        )
            return false;
        var player = CloudSaveManager.currentPlayerIdentifier;
        try
        {
            foreach (var letter in Read().Letters)
                if (IsStillHere() && await MayGo(letter) && IsStillHere() && await Send(server, letter) && IsStillHere())
                    Change(desk => desk.Letters.RemoveAll(sent => sent.Path == letter.Path));
            // Find out first whether this save was replaced on another computer: a payment into it would be lost.
            await CloudSaveManager.FirstAnswer;
            if (!IsStillHere() || CloudSaveManager.Values.Successor is not null)
                return false;
            if (seen.Account != user.Id)
                seen = Read() is var known && known.Account == user.Id ? (user.Id, known.Seen) : (user.Id, 0);
            if (
                await server.ReadPost(seen.Version, World.Outside) is { } changes
                && IsStillHere()
                && (changes.Documents.Count == 0 || Process(user.Id, changes))
            )
                seen.Version = changes.Version;
            await CollectPayments(server, IsStillHere);
            foreach (var gift in Read().Gifts.Where(static gift => NumberOf(gift.Path) is { } number && Gifts.IsPaid(Gifts.OccasionOf(number))))
                if (IsStillHere() && await IsSaved())
                    await TakeAway(server, gift);
            return true;
        }
        catch (Exception problem) when (problem is ServerException or OperationCanceledException)
        {
            return false;
        }

        // Checked after each wait, so that one player's letters never reach another player's account.
        bool IsStillHere() =>
            CloudSaveManager.currentPlayerIdentifier == player && Firebase_Auth.Instance?.User?.Id == user.Id && !CloudSaveManager.IsOfAnother;
    }

    /// <summary>Credits payments for offers. Unlike other gifts, the player doesn't have to open them.</summary>
    private async Task CollectPayments(ServerConnection server, Func<bool> isStillHere)
    {
        foreach (var gift in Read().Gifts)
        {
            if (
                NumberOf(gift.Path) is not { } number
                || Gifts.IsPaid(Gifts.OccasionOf(number))
                || HelpshiftAttachmentObject.Read(gift.Text!, number) is not { Holds: true, payment: true } record
            )
                continue;
            if (isStillHere() && await IsSaved() && await IsOurs(server, number) && isStillHere())
                TJ.Collect(record, Gifts.OccasionOf(number));
        }
    }

    /// <summary>Once the account has the answers to a survey, no computer pays for it any more. So the reward has to be on disk before they are sent.</summary>
    private Task<bool> MayGo(Document letter) => letter.Path.StartsWith(SurveyAnswers.Folder, StringComparison.Ordinal) ? IsSaved() : Task.FromResult(true);

    private async Task<bool> Send(ServerConnection server, Document letter)
    {
        try
        {
            await server.Write([letter], World.Outside);
            return true;
        }
        catch (ServerException problem) when (!problem.OutOfReach)
        {
            // The account may have room again later.
            World.Log.WarnOnce($"A letter waits. {problem.Message}");
            return false;
        }
    }

    /// <summary>Saves the game and waits until it is on disk.
    /// A gift may only be deleted after that: if the game is killed earlier, it finds the gift again and knows that it was paid.</summary>
    private async Task<bool> IsSaved()
    {
        var preferences = World.Preferences;
        if (GameSaveManager.instance?.CloudPerformSave() != true)
            return false;
        await preferences.Saving;
        return preferences.Trouble is null;
    }

    /// <summary>Claims a payment for this computer, so that computers that don't share a save can't both pay it.</summary>
    private async Task<bool> IsOurs(ServerConnection server, int payment)
    {
        try
        {
            var answer = await server.Call(Gifting.ClaimPayment, new { Gift = payment, Computer = CloudSaveManager.ComputerName }, World.Outside);
            return answer.GetProperty("success").GetBoolean();
        }
        catch (ServerException problem) when (problem.Reason == "UnknownFunction")
        {
            // Older servers don't have this function, and let every computer pay.
            return true;
        }
    }

    private async Task TakeAway(ServerConnection server, Document gift)
    {
        await server.Write([gift with { Text = null, Written = gift.Written + 1 }], World.Outside);
        Change(desk => desk.Gifts.RemoveAll(ended => ended.Path == gift.Path));
    }

    /// <summary>Handles new documents; false if they have to be fetched again.</summary>
    private static bool Process(string account, Changes changes)
    {
        var answers = changes
            .Documents.Where(static document =>
                document.Text is not null && document.Path.StartsWith(Letter.Folder, StringComparison.Ordinal) && NumberOf(document.Path) is not null
            )
            .ToList();
        var gifts = changes
            .Documents.Where(static document => document.Path.StartsWith(Gifting.Folder, StringComparison.Ordinal) && NumberOf(document.Path) is not null)
            .ToList();
        foreach (
            var survey in changes.Documents.Where(static document =>
                document.Text is not null && document.Path.StartsWith(SurveyAnswers.Folder, StringComparison.Ordinal)
            )
        )
            TR.Answered(survey.Path[SurveyAnswers.Folder.Length..]);
        foreach (var document in changes.Documents)
            Tournaments.Take(document.Path, document.Text);
        foreach (var answer in answers)
        {
            var number = NumberOf(answer.Path)!.Value;
            Centre?.AddAnswer(number, answer.Text!, Gifts.IsPaid(Gifts.OccasionOf(number)) ? null : gifts.Find(gift => NumberOf(gift.Path) == number)?.Text);
        }
        foreach (var gift in gifts)
        {
            var number = NumberOf(gift.Path)!.Value;
            // Another computer has accepted it.
            if (gift.Text is null)
                Centre?.GiftTaken(Gifts.OccasionOf(number));
            else if (!Gifts.IsPaid(Gifts.OccasionOf(number)) && HelpshiftAttachmentObject.Read(gift.Text, number) is { Holds: true, payment: false } record)
                Centre?.AddGift(number, record.text, gift.Text);
        }
        // Documents marked as seen aren't fetched again, so their notices have to be in the save first.
        var isKept = GameSaveManager.instance?.CloudPerformSave() == true;
        Change(desk =>
        {
            if (isKept)
                (desk.Account, desk.Seen) = (account, changes.Version);
            desk.Gifts.RemoveAll(known => gifts.Exists(gift => gift.Path == known.Path));
            desk.Gifts.AddRange(gifts.Where(static gift => gift.Text is not null));
        });
        // A link may be waiting for one of these gifts. Don't tell it if the save has failed: the same gifts would arrive again and again,
        // and cause a new check each time.
        if (isKept && gifts.Count > 0)
            Gifts.ContentChanged();
        return isKept;
    }

    /// <summary>The number at the end of the path of a gift or an answer; null for a letter.</summary>
    private static int? NumberOf(string path) =>
        path.Split('/') is [.., _, var last]
        && int.TryParse(last, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
        && number >= Gifting.FirstNumber
            ? number
            : null;

    private static Desk Read()
    {
        var text = World.Preferences.GetString(Key);
        try
        {
            return text.Length > 0 ? JsonSerializer.Deserialize<Desk>(text) ?? new Desk() : new Desk();
        }
        catch (JsonException)
        {
            return new Desk();
        }
    }

    private static void Change(Action<Desk> change)
    {
        var desk = Read();
        change(desk);
        World.Preferences.SetString(Key, JsonSerializer.Serialize(desk));
        GameSaveManager.instance?.SaveSettings();
    }

    private void DrawDeveloperPage()
    {
        var desk = Read();
        CP.Text(desk.Account.Length > 0 ? $"Account {desk.Account}, seen up to {desk.Seen}" : "No account yet");
        foreach (var letter in desk.Letters)
            CP.Text($"Waits: {letter.Path}, {letter.Text?.Length} letters");
        foreach (var gift in desk.Gifts)
            CP.Text($"{gift.Path}: {gift.Text}");
        if (ImGui.Button("Look for answers"))
            Look();
        if (World.Developer.LeavesBy("Show a gift"))
            HelpshiftGiftedPopup.Offer(
                new HelpshiftAttachmentObject
                {
                    addCoins = 5,
                    bonusCards = ["FH.15"],
                    text = "This is what a gift looks like.",
                },
                $"trial{World.Clock.Date.Ticks}"
            );
        foreach (var (topic, lines) in HSX.Instance?.Log ?? new Dictionary<string, List<string>>())
            if (ImGui.CollapsingHeader(topic))
                foreach (var line in lines)
                    CP.Text(line);
    }

    /// <summary>The queue of one player on this computer.</summary>
    private sealed class Desk
    {
        /// <summary>The account whose documents were read, and up to which version.</summary>
        public string Account { get; set; } = "";
        public long Seen { get; set; }

        /// <summary>Letters and survey answers to send.</summary>
        public List<Document> Letters { get; set; } = [];

        /// <summary>Gifts that are still in the account.</summary>
        public List<Document> Gifts { get; set; } = [];
    }
}
