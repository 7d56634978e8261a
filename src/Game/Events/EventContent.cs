namespace Gridwise.Events;

/// <summary>Reads the timed events from the content.</summary>
public static class EventContent
{
    extension(PuzzleDataManager content)
    {
        /// <summary>Passes all events to the manager: at the start, and again after new content has arrived.</summary>
        public void LoadEvents(PuzzleEvents events)
        {
            if (!Settings.Game_Events.Value)
                return;
            var ids = new List<int>();
            content.Query("SELECT ID, EventType, Date_Start, Date_End, Title, Welcome, Instructions, Entry_MinPuzzles, Entry_MinXP FROM Events", row =>
            {
                ids.Add(row.Int("ID"));
                events.Merge(
                    row.Int("ID"),
                    (PuzzleEventType)row.Int("EventType"),
                    Statistics.ConvertCompressedDate(row.Int("Date_Start")),
                    Statistics.ConvertCompressedDate(row.Int("Date_End")),
                    row.Text("Title"),
                    row.Text("Welcome"),
                    row.Text("Instructions"),
                    row.Int("Entry_MinPuzzles"),
                    row.Int("Entry_MinXP")
                );
            });
            events.MergeCompleted(ids);
            content.Query("SELECT ID, EventType, Graphic, Title, RevealDescription, IconImage, RevealImage FROM EventAwards", row =>
                events.AddEventAward(
                    new(
                        row.Int("ID"),
                        (PuzzleEventType)row.Int("EventType"),
                        row.Int("Graphic"),
                        row.Text("Title"),
                        row.Text("RevealDescription"),
                        row.Bytes("IconImage"),
                        row.Bytes("RevealImage")
                    )
                )
            );
        }
    }
}
