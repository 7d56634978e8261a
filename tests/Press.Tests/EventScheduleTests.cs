using Gridwise.Press.Events;
using Gridwise.Rules;
using Gridwise.Rules.Words;

namespace Gridwise.Press.Tests;

public class EventScheduleTests
{
    private static readonly DateOnly from = new(2026, 12, 24);
    private static readonly DateOnly to = new(2028, 12, 24);

    [Fact]
    public void Albums_and_jigsaws_come_in_their_months_and_all_have_their_turn()
    {
        var events = EventSchedule
            .Between(
                from,
                to,
                [.. PrintedEvent.All.Where(static kind => kind.Type is PuzzleEventType.PHOTOALBUM or PuzzleEventType.JIGSAW or PuzzleEventType.PHRASE_WORDS)]
            )
            .ToArray();
        // This event had already begun when seasonal events were introduced, so it must stay.
        Assert.Equal("Uninvited Guests", events[0].Content.Title);
        Assert.All(
            events.Where(static held => held.Content.Title is "Home for the Holidays" or "Skaters in the Winter Village" or "Happy New Year, Again"),
            static held => Assert.True(held.Start.Month is 12 or <= 2, $"{held.Content.Title} in {held.Start:MMMM}")
        );
        foreach (var (type, count) in new[] { (PuzzleEventType.PHOTOALBUM, 11), (PuzzleEventType.JIGSAW, 14) })
        {
            var held = events.Where(held => held.Type == type).ToArray();
            Assert.InRange(held.Select(static one => one.Content.Title).Distinct().Count(), count, held.Length);
            Assert.All(held.Zip(held.Skip(1)), static pair => Assert.NotEqual(pair.First.Content.Title, pair.Second.Content.Title));
        }
    }

    [Fact]
    public void Whoever_wins_two_pieces_a_day_can_miss_every_fourth_day()
    {
        foreach (var held in EventSchedule.Between(from, from.AddMonths(6)))
        {
            var days = held.End.DayNumber - held.Start.DayNumber;
            Assert.True(2 * (days - days / 4) >= held.Content.Pieces, $"{held.Content.Title} has {held.Content.Pieces} pieces in {days} days");
        }
    }

    [Fact]
    public void A_new_kind_is_held_by_itself_and_changes_no_week_before()
    {
        string[] Held(params PrintedEvent[] kinds) =>
            [.. EventSchedule.Between(from, to, kinds).Select(static held => $"{held.Start:yyyy-MM-dd} {held.End} {held.Reward} {held.Content.Title}")];
        PrintedEvent[] known = [new PrintedPhrase(), new PrintedPhraseWords(), new PrintedPhraseTiles()];
        var (swap, hunt) = (new LaterEvent(PuzzleEventType.PICTURE_SWAP, new(2027, 3, 1)), new LaterEvent(PuzzleEventType.SCRAPBOOK, new(2028, 1, 1)));
        var (first, second, third) = (Held(known), Held([.. known, swap]), Held([hunt, .. known, swap]));
        Assert.Equal(first, second.Where(static held => !held.Contains(" no. ")));
        Assert.Equal(first, third.Where(static held => !held.Contains(" no. ")));
        Assert.Equal(second.Where(static held => held.StartsWith("2027")), third.Where(static held => held.StartsWith("2027")));
        foreach (var (kind, turns) in new[] { ("PICTURE_SWAP", 9), ("SCRAPBOOK", 4) })
            Assert.Equal(
                Enumerable.Range(0, turns).Select(turn => $"{kind} no. {turn}"),
                third.Where(held => held.Contains(kind)).Select(held => held[held.IndexOf(kind)..])
            );
    }

    /// <summary>Covers show single tiles, so none may read as a rude word, such as "ASS" from "PASSENGERS".</summary>
    [Fact]
    public void No_tile_of_a_fact_is_rude()
    {
        var kind = new PrintedPhraseTiles();
        for (var number = 0; number < Fact.All("tiles").Length; number++)
        {
            using var data = new BinaryReader(new MemoryStream(kind.Print(number).PuzzleData));
            var tiles = data.ReadString()
                .Split('\n')
                .SelectMany(static line => line.Where(char.IsAsciiLetterOrDigit).Chunk(3))
                .Select(static letters => new string(letters));
            Assert.DoesNotContain(tiles, static tile => RudeWords.AreIn(tile));
        }
    }

    private sealed class LaterEvent(PuzzleEventType type, DateOnly since) : PrintedEvent
    {
        public override PuzzleEventType Type => type;

        public override DateOnly Since => since;

        public override EventContent Print(int number) => new($"{type} no. {number}", "", "", 8, [], "");
    }
}
