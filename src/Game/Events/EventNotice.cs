namespace Gridwise.Events;

/// <summary>The letter that announces a new event.</summary>
public static class EventNotice
{
    private const int First = 0x2000000;
    private const int OnceAnHour = 3600;

    private static readonly DateTime dayOne = new(2020, 1, 1);
    private static readonly byte[] pink = [244, 109, 204];
    private static readonly byte[] deepPink = [150, 56, 122];
    private static readonly byte[] white = [255, 255, 255];

    /// <param name="end">The end of the event, when the letter is deleted.</param>
    /// <param name="items">The instructions, one per line.</param>
    public static void Add(Notices notices, int eventID, string title, DateTime end, string items)
    {
        // Take the next free number, as two events can begin on the same day.
        var id = First + (int)(GameSaveManager.TimeNow() - dayOne).TotalDays;
        while (notices.IsOrHasShownNotice(id))
            id++;
        var list = string.Join("\n\n", items.Split('\n').Select(static item => "■ " + item));
        notices.AddNotice(
            new()
            {
                ID = id,
                Name = NameOf(eventID),
                PublishStatus = 2,
                container = new()
                {
                    Height = 850,
                    Color = pink,
                    ColorTimeStamp = white,
                },
                title = new()
                {
                    FontSize = [50],
                    Color = pink,
                    ColorMessage = white,
                    TrashColor = white,
                    Message = StringTable.Get("notices_event"),
                },
                content = new()
                {
                    FontSize = [20, 42],
                    DescriptionColor = white,
                    LineSpacing = 1,
                    Description = $"\n<size=62><b>\"{Text.Escape(title)}\"</b></size>\n\n{list}\n\n",
                    button = new()
                    {
                        Color = white,
                        FontSize = [50],
                        ColorMessage = deepPink,
                        Message = StringTable.Get("notices_look"),
                        Action = "[open.hub:suggestions]",
                    },
                },
                control = new()
                {
                    allowDelete = true,
                    EndTime = end,
                    UpdateEveryInSeconds = OnceAnHour,
                },
            }
        );
    }

    /// <summary>Deletes the letter, as the player can't take part now.</summary>
    public static void Remove(Notices notices, int eventID) => notices.RemoveNotice(NameOf(eventID));

    private static string NameOf(int eventID) => $"Event Announcement {eventID}";
}
