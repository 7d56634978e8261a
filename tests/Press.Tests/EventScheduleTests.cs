using Gridwise.Press.Events;
using Gridwise.Rules;

namespace Gridwise.Press.Tests;

public class EventScheduleTests
{
    private static readonly DateOnly from = new(2026, 12, 24), to = new(2028, 12, 24);

    [Fact]
    public void Albums_and_jigsaws_come_in_their_months_and_all_have_their_turn()
    {
        var events = EventSchedule.Between(from, to, [.. PrintedEvent.All.Where(static kind => kind.Type is PuzzleEventType.PHOTOALBUM or PuzzleEventType.JIGSAW or PuzzleEventType.PHRASE_WORDS)]).ToArray();
        // Players were in it when seasons came.
        Assert.Equal("Uninvited Guests", events[0].Content.Title);
        Assert.All(events.Where(static held => held.Content.Title is "Home for the Holidays" or "Skaters in the Winter Village" or "Happy New Year, Again"), static held => Assert.True(held.Start.Month is 12 or <= 2, $"{held.Content.Title} in {held.Start:MMMM}"));
        foreach (var (type, count) in new[] { (PuzzleEventType.PHOTOALBUM, 11), (PuzzleEventType.JIGSAW, 14) })
        {
            var held = events.Where(held => held.Type == type).ToArray();
            Assert.InRange(held.Select(static one => one.Content.Title).Distinct().Count(), count, held.Length);
            Assert.All(held.Zip(held.Skip(1)), static pair => Assert.NotEqual(pair.First.Content.Title, pair.Second.Content.Title));
        }
    }

    [Fact]
    public void A_new_kind_is_held_by_itself_and_moves_no_other()
    {
        string[] Held(IReadOnlyList<PrintedEvent> kinds, bool isNew) => [.. EventSchedule.Between(from, to, kinds).Where(held => held.Type == PuzzleEventType.PICTURE_SWAP == isNew).Select(static held => $"{held.Start} {held.End} {held.Reward} {held.Content.Title}")];
        PrintedEvent[] known = [new PrintedPhrase(), new PrintedPhraseWords(), new PrintedPhraseTiles()], more = [.. known, new SwapEvent()];
        Assert.Equal(Held(known, isNew: false), Held(more, isNew: false));
        Assert.InRange(Held(more, isNew: true).Distinct().Count(), 14, 16);
    }

    private sealed class SwapEvent : PrintedEvent
    {
        public override PuzzleEventType Type => PuzzleEventType.PICTURE_SWAP;

        public override EventContent Print(int number) => new($"Swap {number}", "", "", 8, [], "");
    }
}
