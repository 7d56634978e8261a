namespace Gridwise.Player.Content;

/// <summary>Reads timed events from the content.</summary>
public sealed partial class PuzzleDataManager
{
    /// <summary>Reads the parts of an event that are only needed once it begins; false if there is no such event.</summary>
    public bool GetEventData(int id, out string reward, out byte[]? puzzleData, out string revealDescription, out byte[]? revealImage)
    {
        var found = false;
        var (foundReward, foundData, foundDescription, foundImage) = ("", (byte[]?)null, "", (byte[]?)null);
        Query(
            "SELECT Reward, PuzzleData, RevealDescription, RevealImage FROM Events WHERE ID=?",
            row =>
                (found, foundReward, foundData, foundDescription, foundImage) = (
                    true,
                    row.Text("Reward"),
                    row.Bytes("PuzzleData"),
                    row.Text("RevealDescription"),
                    row.Bytes("RevealImage")
                ),
            id
        );
        reward = foundReward;
        puzzleData = foundData;
        revealDescription = foundDescription;
        revealImage = foundImage;
        return found;
    }
}
