using System.Text.Json;
using Gridwise.Press.Publishing;

namespace Gridwise.Game.Tests.Content;

[Collection<TimeZoneCollection>]
public sealed class PublishedFileTests
{
    /// <summary>Publishers write the date by hand for a new cover, while the command for publishing writes it in UTC.</summary>
    [Theory]
    [InlineData("Asia/Tokyo")]
    [InlineData("America/Los_Angeles")]
    public void A_later_edition_is_later_for_every_player(string zone)
    {
        using var there = new OtherTimeZone(zone);
        string[] editions = ["2027-03-01T08:00:00Z", "2027-03-01T10:00:00+01:00", "2027-03-01T10:00:00Z"];
        var dates = editions.Select(static date => JsonSerializer.Deserialize<PublishedFile>($$"""{"PublishedDate":"{{date}}"}""")!.PublishedDate).ToList();
        Assert.Equal(dates.Order(), dates);
    }
}
