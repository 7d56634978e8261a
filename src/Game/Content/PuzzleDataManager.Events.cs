namespace Gridwise.Content;

/// <summary>The timed events as the content tells of them.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Hands every event to the manager: all of them at the start, and once more whenever new content has come.</summary>
    public void LoadEvents(PuzzleEvents events)
    {
        if (!CONFIGPU.GetBool("Game_Events", true)) return;
        var ids = new List<int>();
        Query("SELECT ID, EventType, Date_Start, Date_End, Title, Welcome, Instructions, Entry_MinPuzzles, Entry_MinXP FROM Events", row =>
        {
            ids.Add(row.Int("ID"));
            events.Merge(row.Int("ID"), (PuzzleEventType)row.Int("EventType"), Statistics.ConvertCompressedDate(row.Int("Date_Start")), Statistics.ConvertCompressedDate(row.Int("Date_End")),
                row.Text("Title"), row.Text("Welcome"), row.Text("Instructions"), row.Int("Entry_MinPuzzles"), row.Int("Entry_MinXP"));
        });
        events.MergeCompleted(ids);
        Query("SELECT ID, EventType, Graphic, Title, RevealDescription, IconImage, RevealImage FROM EventAwards", row => events.AddEventAward(
            new(row.Int("ID"), (PuzzleEventType)row.Int("EventType"), row.Int("Graphic"), row.Text("Title"), row.Text("RevealDescription"), row.Bytes("IconImage"), row.Bytes("RevealImage"))));
    }

    /// <summary>What an event needs only once it begins; false when the content doesn't have it.</summary>
    public bool GetEventData(int id, out string reward, out byte[]? puzzleData, out string revealDescription, out byte[]? revealImage)
    {
        var found = false;
        var (foundReward, foundData, foundDescription, foundImage) = ("", (byte[]?)null, "", (byte[]?)null);
        Query("SELECT Reward, PuzzleData, RevealDescription, RevealImage FROM Events WHERE ID=?", row =>
            (found, foundReward, foundData, foundDescription, foundImage) = (true, row.Text("Reward"), row.Bytes("PuzzleData"), row.Text("RevealDescription"), row.Bytes("RevealImage")), id);
        (reward, puzzleData, revealDescription, revealImage) = (foundReward, foundData, foundDescription, foundImage);
        return found;
    }
}
