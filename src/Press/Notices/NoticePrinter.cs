using System.Globalization;
using System.Text.Json;
using Gridwise.Press.Composer;
using Gridwise.Press.Database;

namespace Gridwise.Press.Notices;

/// <summary>Writes the notices that announce new issues.</summary>
public static class NoticePrinter
{
    private const int OnceAnHour = 3600;
    private const int BookStack = 2;

    private static readonly int[] white = [255, 255, 255];
    private static readonly int[] ink = [33, 43, 66];
    private static readonly int[] soft = [98, 110, 138];
    private static readonly int[] button = [232, 237, 249];
    private static readonly int[] action = [0, 96, 150];

    /// <summary>Announces a month's special issues.</summary>
    public static void Print(DateOnly month, IReadOnlyList<IssuePlan> specials, ContentWriter writer)
    {
        if (specials.Count == 0)
            return;
        var id = month.Year * 100 + month.Month;
        var names = string.Join(
            " and ",
            specials.Select(static special => $"<b>{special.Name[(special.Name.IndexOf('.', StringComparison.Ordinal) + 1)..]}</b>")
        );
        var notice = new
        {
            ID = id,
            Name = "New special issues",
            PublishStatus = 2,
            container = new
            {
                Height = 470,
                Color = white,
                TimeStamp = true,
                ColorTimeStamp = soft,
                icon = new { Type = BookStack },
            },
            title = new
            {
                Message = specials.Count == 1 ? "A new special issue" : "New special issues",
                FontSize = new[] { 50 },
                Color = white,
                ColorMessage = ink,
                TrashColor = soft,
            },
            content = new
            {
                Description = $"{names} {(specials.Count == 1 ? "is" : "are")} out. On each shelf, an issue opens when you have completed the one before it.",
                FontSize = new[] { 20, 42 },
                DescriptionColor = ink,
                button = new
                {
                    Color = button,
                    ColorMessage = action,
                    FontSize = new[] { 50 },
                    Message = "Take a look...",
                    Action = "[open.hub:specials]",
                },
            },
            // Games print each month's issues a month ahead, and its special issues are on the shelf from then on.
            // The next month's notice replaces this one.
            control = new
            {
                allowDelete = true,
                StartTime = month.AddMonths(-1).ToDateTime(default),
                EndTime = month.ToDateTime(default),
                UpdateEveryInSeconds = OnceAnHour,
            },
        };
        writer.Add("Config_text", 0, $"notice_{id.ToString(CultureInfo.InvariantCulture)}", JsonSerializer.Serialize(notice));
    }
}
