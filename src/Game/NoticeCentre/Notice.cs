using System.Globalization;

namespace Gridwise.NoticeCentre;

/// <summary>A card in the notice centre. It shows a notice, which the player can read, act on and delete.</summary>
public sealed class Notice : NoticeRecord
{
    /// <summary>The prefix of an action that opens a help page. The page's name follows.</summary>
    public const string HelpDesk = "open.helpshift";

    private const string CoinStore = "open.store.coins";
    private const string TokenStore = "open.store.tokens";

    private const string Remaining = "{endtime.remaining}";
    private const string OpenGift = "[open.gift:";

    /// <summary>The last number in the range for push messages.</summary>
    private const int LastPush = 0x4100000;

    private readonly Status status = new();
    private int secondsBeforeUpdate = -1;

    /// <summary>The icons, in the order of their numbers in a notice.</summary>
    public static IReadOnlyList<string> Signs { get; } =
    ["bell", "puzzle-piece", "book-stack", "present", "token", "coin", "light-bulb", "party-popper", "mail"];

    /// <summary>Whether an icon is a line drawing, which can be coloured.</summary>
    public static bool IsDrawn(int sign) => Signs[sign] is "bell" or "mail";

    // Set by the scene.
    public required cwAnimator animator { get; init; }
    public required cwAnimateHeight animHeight { get; init; }
    public required cwAutoFadeCanvasGroup fadeCanvasGroup { get; init; }
    public required CanvasGroup Touch { get; init; }
    public required Panel backdrop { get; init; }
    public required Panel titleBar { get; init; }
    public required Text titleMessage { get; init; }
    public required Text timeStamp { get; init; }
    public required Text descriptionText { get; init; }
    public required Icon icon { get; init; }
    public required Button markAsReadButton { get; init; }
    public Icon unreadIcon { get; set; } = null!;
    public required Button deleteButton { get; init; }
    public Icon trashIcon { get; set; } = null!;
    public required Button actionButton { get; init; }
    public Text actionButtonText { get; set; } = null!;
    public required Button linkButton { get; init; }
    public Text linkButtonText { get; set; } = null!;
    public required cwAutoWobble autoWobble { get; init; }
    public required Node testIcon { get; init; }

    /// <summary>Lays out the parts of the card for its height.</summary>
    public required Action<Notice, Config> Arrange { get; init; }

    /// <summary>The number of seconds after which a visible notice counts as read.</summary>
    private const int ReadingSeconds = 2;

    private int secondsSeen;

    /// <summary>Whether another notice is being announced. Then this one is too faint to be read.</summary>
    private bool IsFaded => !Touch.BlocksHits;

    public Notices? Centre { get; set; }

    /// <summary>The number of the gift that the card's button opens.</summary>
    public int? Gift =>
        status.ConfigData?.content?.button?.Action is { } action
        && action.StartsWith(OpenGift, StringComparison.Ordinal)
        && int.TryParse(action[OpenGift.Length..].TrimEnd(']'), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? number
            : null;

    /// <summary>The contents of that gift.</summary>
    public string? GiftRecord => status.ConfigData?.content?.button?.Gift;

    /// <summary>Whether the player can reply.</summary>
    public bool HasLink => status.ConfigData?.content?.link is not null;

    public int Code => status.ConfigData?.ID ?? -1;
    public bool IsTest => status.IsTest;
    public bool Unread => status.CurrentState == Status.State.Unread;
    public bool Read => status.CurrentState == Status.State.Read;

    public bool HasEnded() => status.HasExpired();

    /// <summary>Shows a notice. False if it can't be displayed.</summary>
    public bool Configure(Config config, bool save)
    {
        if (config.container is not { } container || !config.HasForm)
            return false;
        (status.ConfigData, status.CreatedTime, secondsBeforeUpdate) = (config, GameSaveManager.TimeNow(), -1);
        if (config.Name is { Length: > 0 } name)
            Node.Name = name;
        UpdateText();
        Arrange(this, config);
        Paint(config, container);
        ShowCreated();
        Show(Status.State.Unread);
        secondsBeforeUpdate = config.control?.UpdateEveryInSeconds ?? -1;
        testIcon.Active = config.IsTest;
        Node.ToBack();
        animator.SetToEnd();
        fadeCanvasGroup.SetToEnd();
        if (save)
            Save();
        return true;
    }

    /// <summary>Shows a saved notice.</summary>
    public bool Configure(Status? kept, bool save)
    {
        if (kept?.ConfigData is not { } config || !Configure(config, false))
            return false;
        status.CreatedTime = kept.CreatedTime;
        ShowCreated();
        Show(kept.CurrentState);
        if (save)
            Save();
        return true;
    }

    public void UpdateText()
    {
        if (status.ConfigData is not { } config)
            return;
        if (config.title is { } title)
            titleMessage.Value = extractText(title.Message);
        descriptionText.Value = Paragraphs(extractText(config.content?.Description));
        if (config.content?.button is { } button)
            actionButtonText.Value = WordsOn(button);
        if (config.content?.link is { } link)
            linkButtonText.Value = WordsOn(link);

        string WordsOn(Press button) => extractText(button.Message is { Length: > 0 } words ? words : StringTable.Get("notices_look"));
    }

    /// <summary>The action of a button that opens a gift.</summary>
    public static string ActionOf(int gift) => string.Create(CultureInfo.InvariantCulture, $"{OpenGift}{gift}]");

    /// <summary>Converts one byte (grey), three (red, green, blue) or four (with alpha) to a colour.</summary>
    public static Color extractColor(byte[]? data) =>
        data switch
        {
            [var grey] => Color.Bytes(grey, grey, grey),
            [var r, var g, var b] => Color.Bytes(r, g, b),
            [var r, var g, var b, var a] => Color.Bytes(r, g, b, a),
            [var r, var g, var b, ..] => Color.Bytes(r, g, b),
            _ => Color.White,
        };

    public static (int X, int Y) extractXY(int[]? data) =>
        data switch
        {
            [var both] => (both, both),
            [var x, var y, ..] => (x, y),
            _ => (0, 0),
        };

    /// <summary>Inserts the remaining time into a text.</summary>
    public string extractText(string? unprocessed)
    {
        if (unprocessed is null || !unprocessed.Contains(Remaining, StringComparison.Ordinal))
            return unprocessed ?? "";
        var left = (status.ConfigData?.control?.EndTime ?? GameSaveManager.TimeNow()) - GameSaveManager.TimeNow();
        if (left < TimeSpan.Zero)
            left = TimeSpan.Zero;
        var minutes = StringTable.Count("count_minutes", left.Minutes);
        var words = (int)left.TotalHours switch
        {
            > 24 => StringTable.Count("count_days", left.Days),
            > 1 => StringTable.Count("count_hours", (int)Math.Round(left.TotalHours)),
            1 => $"{StringTable.Count("count_hours", 1)} {minutes}",
            _ => minutes,
        };
        return unprocessed.Replace(Remaining, words, StringComparison.Ordinal);
    }

    public void Clicked_MarkAsRead()
    {
        if (Read || Centre is null)
            return;
        Show(Status.State.Read);
        Centre.UpdateUnread();
        Save();
    }

    public void Clicked_Delete()
    {
        if (!Read)
            Clicked_MarkAsRead();
        else if (status.ConfigData?.control?.allowDelete == true)
            Leave();
    }

    public void Clicked_Action()
    {
        if (status.ConfigData?.content?.button?.Action is not { } action || Centre is null)
            return;
        Sfx.Play("ButtonForward");
        // Following a link in the notice marks it as read.
        Clicked_MarkAsRead();
        Centre.UnblockAnnouncement();
        if (Actions.Read(action) is not { } commands)
        {
            GoTo(action);
            return;
        }
        // If the commands only open something, the notice stays until that is collected.
        var gift = commands.Exists(Gifts.IsGift);
        if (gift)
        {
            // Disable the button at once, so that the gift is paid only once.
            status.ConfigData.content.button.Action = null;
            actionButton.Interactable = false;
            Save();
            Gifts.Pay(Code < Notices.FirstPush ? $"letter{Code}" : null, commands);
            commands.RemoveAll(Gifts.IsGift);
        }
        // If the notice stays, its button has nothing more to give.
        if (gift && status.ConfigData.control is not { allowDelete: true })
            EndButton();
        else if (gift || Code is >= Notices.FirstPush and <= LastPush)
            Clicked_Delete();
        foreach (var parts in commands)
            GameState.instance?.ReceivedPayload("Notice.Clicked", parts[0], parts[1]);
    }

    public void Clicked_Link()
    {
        if (status.ConfigData?.content?.link?.Action is not { } action)
            return;
        Sfx.Play("ButtonForward");
        Clicked_MarkAsRead();
        Centre?.UnblockAnnouncement();
        // Notices have always used this action for the conversation with the help desk.
        if (action == HelpDesk)
            Help.ShowConversation();
        else
            GoTo(action);
    }

    /// <summary>Removes the card's button after its action is done.</summary>
    public void EndButton()
    {
        if (status.ConfigData is not { content.button: not null } config)
            return;
        config.content.button = null;
        (config.control ??= new()).allowDelete = true;
        Arrange(this, config);
        Show(status.CurrentState);
        Save();
    }

    /// <summary>Called when the list is closed. Marks the notice as read if it was visible long enough.</summary>
    public void ListCloses()
    {
        // If the notice is just being deleted, its animation would stop halfway.
        if (animator.IsClosing)
        {
            Hidden();
            return;
        }
        if (secondsSeen >= ReadingSeconds)
            Clicked_MarkAsRead();
        secondsSeen = 0;
    }

    /// <summary>Called every second.</summary>
    public void Tick()
    {
        if (!IsFaded && Centre?.IsInView(this) == true)
            secondsSeen++;
        // The player may have read or deleted the notice on another computer.
        var state = IsTest ? Status.State.Unknown : GameSaveManager.GetNoticeState(Code);
        if (state == Status.State.Deleted)
        {
            Centre?.NoticeDeleted(this);
            return;
        }
        if (state == Status.State.Read)
            Clicked_MarkAsRead();
        if (Gift is { } gift && Gifts.IsPaid(Gifts.OccasionOf(gift)))
        {
            Centre?.GiftTaken(Gifts.OccasionOf(gift));
            return;
        }
        if (status.ConfigData?.control is not { } control)
            return;
        // The player may have signed in or out since the notice arrived.
        var isOver = !Notices.IsForAccount(control);
        if (!isOver && secondsBeforeUpdate < 1)
            return;
        if (isOver || HasEnded())
        {
            if (Centre is { } centre && !centre.IsVisible())
            {
                centre.NoticeDeleted(this);
                return;
            }
            Leave();
        }
        if (isOver || --secondsBeforeUpdate > 0)
            return;
        UpdateText();
        secondsBeforeUpdate = control.UpdateEveryInSeconds ?? -1;
    }

    /// <summary>Deletes the notice for good.</summary>
    public void Hidden()
    {
        if (Centre is null)
            return;
        if (!IsTest)
        {
            var code = Code;
            status.MarkAsDeleted();
            GameSaveManager.SaveNotificationStatus(code, status);
        }
        Centre.NoticeDeleted(this);
    }

    public void FadeIn(bool instant) => Fade(true, instant);

    public void FadeOut(bool instant)
    {
        Fade(false, instant);
        autoWobble.Stop();
    }

    public void StartWobble() => autoWobble.StartWobble(times: 10);

    public void StopWobble() => autoWobble.StopAtMax();

    /// <summary>Whether a button's action is the name of a screen, and not a command.</summary>
    public static bool IsPlace(string action) =>
        action.ToLowerInvariant() is CoinStore or TokenStore || action.StartsWith(HelpDesk, StringComparison.OrdinalIgnoreCase);

    private static void GoTo(string place)
    {
        if (place.Equals(CoinStore, StringComparison.OrdinalIgnoreCase))
            CurrencyPanel.instance?.ShowCoins();
        else if (place.Equals(TokenStore, StringComparison.OrdinalIgnoreCase))
            CurrencyPanel.instance?.ShowTokens();
        else if (place.StartsWith(HelpDesk, StringComparison.OrdinalIgnoreCase))
            Help.Show(place[HelpDesk.Length..].Replace(".", "", StringComparison.Ordinal) is { Length: > 0 } page ? page : null);
    }

    /// <summary>Halves the height of empty lines between paragraphs.</summary>
    private static string Paragraphs(string words) =>
        words.ReplaceLineEndings("\n").Trim('\n').Replace("\n\n", "\n<size=30> </size>\n", StringComparison.Ordinal);

    private void Fade(bool lit, bool instant)
    {
        // Let clicks on a faded card through, as a click beside the announced one ends the announcement.
        Touch.BlocksHits = backdrop.TakesHits = lit;
        if (lit && instant)
            fadeCanvasGroup.SetToEnd();
        else if (lit)
            fadeCanvasGroup.FadeIn();
        else if (instant)
            fadeCanvasGroup.SetToStart();
        else
            fadeCanvasGroup.FadeOut();
    }

    private void Leave()
    {
        markAsReadButton.Interactable = deleteButton.Interactable = false;
        animator.Close();
    }

    /// <summary>Saves the notice's state, unless it is a test. Otherwise, it couldn't arrive here once it is published.</summary>
    private void Save()
    {
        if (!IsTest)
            GameSaveManager.SaveNotificationStatus(Code, status);
    }

    private void Show(Status.State state)
    {
        // A notice without any settings can't be marked as read by the player, so it isn't shown as unread.
        if (state == Status.State.Unread && status.ConfigData?.control is null)
            state = Status.State.Read;
        status.CurrentState = state;
        markAsReadButton.Node.Active = state == Status.State.Unread;
        deleteButton.Node.Active = state == Status.State.Read && status.ConfigData?.control?.allowDelete == true;
        titleMessage.Face = state == Status.State.Unread ? Face.Figtree700 : Face.Figtree500;
    }

    private void ShowCreated() => timeStamp.Value = status.CreatedTime.ToString("ddd\ndd\nMMM\nyyyy", StringTable.Dates);

    private void Paint(Config config, Container container)
    {
        // Darken the background if necessary, so that the text is legible.
        var paper = extractColor(container.Color);
        var words = Ink(config.content?.DescriptionColor, paper, Theme.Ink);
        var ground = Shades.Against(paper, words);
        backdrop.Color = ground;
        descriptionText.Color = Shades.Against(words, ground);
        timeStamp.Color = Shades.Against(Ink(container.ColorTimeStamp, ground, Theme.InkSoft), ground);
        if (config.title is { } title)
        {
            // A title with the same colour as the card needs no bar.
            var bar = extractColor(title.Color);
            var own = bar != paper;
            var ink = Ink(title.ColorMessage, own ? bar : ground, Theme.Ink);
            titleBar.Node.Active = own;
            titleBar.Color = Shades.Against(bar, ink);
            var head = own ? titleBar.Color : ground;
            titleMessage.Color = Shades.Against(ink, head);
            trashIcon.Color = title.TrashColor is { Length: > 0 } named ? Shades.Against(extractColor(named), head) : titleMessage.Color;
            ((Panel)markAsReadButton.Target!).Color = head == Color.White ? Theme.PaperShade : Theme.Paper;
            unreadIcon.Color = Shades.Against(head == Color.White ? Theme.Action : head, Color.White);
        }
        if (config.content?.button is { } button)
        {
            var block = button.Color is { Length: > 0 } chosen ? extractColor(chosen) : Theme.Action;
            var ink = Ink(button.ColorMessage, block, Theme.Ink);
            var face = Shades.Against(block, ink);
            ((Panel)actionButton.Target!).Color = face;
            actionButtonText.Color = Shades.Against(ink, face);
        }

        // If the notice sets no text colour, use dark text on light backgrounds, and white text on dark ones.
        static Color Ink(byte[]? named, Color ground, Color dark)
        {
            const float light = 0.3f;
            return named is { Length: > 0 } ? extractColor(named)
                : Shades.Luminance(ground) > light ? dark
                : Color.White;
        }
    }
}
