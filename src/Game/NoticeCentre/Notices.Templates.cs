namespace Gridwise.NoticeCentre;

/// <summary>The notices that the game creates itself.</summary>
public sealed partial class Notices
{
    private const int FirstIntro = 0x5000000;
    private const int FirstTip = 0x5010000;

    private static readonly byte[] white = [255, 255, 255];
    private static readonly byte[] ink = [33, 43, 66];
    private static readonly byte[] soft = [98, 110, 138];
    private static readonly byte[] blue = [86, 126, 198];
    private static readonly byte[] button = [232, 237, 249];
    private static readonly byte[] action = [0, 96, 150];

    /// <summary>Tells existing players what is new in this version. New players don't need that.</summary>
    public void IntroduceVersion()
    {
        const int kinds = 1;
        const int height = 470;
        const int puzzlePiece = 1;
        const string known = "VERSION_KINDS";
        if (GameSaveManager.HasShownMessage(known))
            return;
        GameSaveManager.instance?.ShownMessage(known);
        if (GameSaveManager.Stats.PuzzlesCompleted > 0)
            AddIntroNotice(
                kinds,
                puzzlePiece,
                StringTable.Get("notices_kinds"),
                StringTable.Get("notices_kinds.text"),
                height,
                StringTable.Get("notices_look"),
                "[open.news:1]"
            );
    }

    /// <summary>Adds a notice about something new in a version, once.</summary>
    public void AddIntroNotice(int code, int icon, string title, string description, int height, string? buttonText = null, string? buttonLink = null) =>
        AddOnce(code, FirstIntro, icon, title, description, height, buttonText, buttonLink);

    /// <summary>Adds a hint on how to play, once.</summary>
    public void AddInGameTip(int code, int icon, string title, string description, int height, string? buttonText = null, string? buttonLink = null) =>
        AddOnce(code, FirstTip, icon, title, description, height, buttonText, buttonLink);

    /// <summary>Adds a message from outside. Its actions are commands by name.</summary>
    public void AddPushNotification(string title, string body, IReadOnlyDictionary<string, string>? actions)
    {
        const int shortText = 64;
        const int line = 24;
        const int lineHeight = 30;
        var id = FirstPush;
        while (IsShowingNotice(id))
            id++;
        var breaks = body.Count(static letter => letter == '\n');
        var height = (actions is { Count: > 0 } ? 350 : 250) + lineHeight * (breaks > 1 ? breaks : Math.Max(0, body.Length - shortText) / line);
        AddNotice(
            Letter(
                id,
                title,
                title,
                height,
                0,
                body,
                actions is { Count: > 0 }
                    ? new Notice.Press
                    {
                        Color = button,
                        ColorMessage = action,
                        FontSize = [18, 50],
                        Message = StringTable.Get("notices_collect"),
                        Action = $"[{string.Join(',', actions.Select(static action => $"{action.Key}:{action.Value}"))}]",
                    }
                    : null
            )
        );
    }

    /// <summary>Adds the help desk's answer to a letter.</summary>
    /// <param name="gift">The record of an attached gift.</param>
    public void AddAnswer(int number, string text, string? gift)
    {
        const int mail = 8;
        const int height = 440;
        if (IsOrHasShownNotice(number))
            return;
        var letter = Letter(number, "Answer", StringTable.Get("notices_answer"), height, mail, Text.Escape(text), gift is null ? null : OpenGift(number, gift));
        letter.content!.link = new() { Message = StringTable.Get("notices_back"), Action = Notice.HelpDesk };
        letter.control!.allowDelete = gift is null;
        AddNotice(letter);
    }

    /// <summary>Adds the publisher's gift to this player.</summary>
    public void AddGift(int number, string? text, string gift)
    {
        const int present = 3;
        const int height = 440;
        if (IsOrHasShownNotice(number))
            return;
        var letter = Letter(
            number,
            "Gift",
            StringTable.Get("gift_title"),
            height,
            present,
            Text.Escape(text ?? StringTable.Get("notices_gift")),
            OpenGift(number, gift)
        );
        letter.control!.allowDelete = false;
        AddNotice(letter);
    }

    /// <summary>Called when a gift was collected. If it came with an answer, the answer stays.</summary>
    public void GiftTaken(string occasion)
    {
        foreach (var card in notices.FindAll(notice => notice.Gift is { } number && Gifts.OccasionOf(number) == occasion))
        {
            if (card.HasLink)
                card.EndButton();
            else
                card.Hidden();
        }
    }

    /// <summary>The contents of a gift's card; null if there is no such card.</summary>
    public string? FindGift(int number) => notices.Find(notice => notice.Gift == number)?.GiftRecord;

    private static Notice.Press OpenGift(int number, string gift) =>
        new()
        {
            Color = button,
            ColorMessage = action,
            FontSize = [18, 50],
            Message = StringTable.Get("notices_open"),
            Action = Notice.ActionOf(number),
            Gift = gift,
        };

    private void AddOnce(int code, int first, int icon, string title, string description, int height, string? buttonText, string? buttonLink)
    {
        if (revokedNotices?.Contains(code) == true || IsOrHasShownNotice(first + code))
            return;
        AddNotice(
            Letter(
                first + code,
                "New Version",
                title,
                height,
                icon,
                description,
                buttonText is null
                    ? null
                    : new Notice.Press
                    {
                        Color = button,
                        ColorMessage = action,
                        FontSize = [18, 50],
                        Message = buttonText,
                        Action = buttonLink,
                    }
            )
        );
    }

    private static Notice.Config Letter(int id, string name, string title, int height, int icon, string description, Notice.Press? button) =>
        new()
        {
            ID = id,
            Name = name,
            container = new()
            {
                Height = height,
                Color = white,
                TimeStamp = true,
                ColorTimeStamp = soft,
                icon = new() { Type = icon, Color = Notice.IsDrawn(icon) ? blue : white },
            },
            title = new()
            {
                Message = title,
                FontSize = [50],
                Color = white,
                ColorMessage = ink,
                TrashColor = soft,
            },
            content = new()
            {
                Description = description,
                FontSize = [20, 42],
                DescriptionColor = ink,
                LineSpacing = 1,
                button = button,
            },
            control = new() { allowDelete = true },
        };
}
