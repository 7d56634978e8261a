namespace Gridwise.Player.Content;

/// <summary>The timed events as the content tells of them.</summary>
public sealed partial class PuzzleDataManager
{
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
