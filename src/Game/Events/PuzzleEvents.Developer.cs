using ImGuiNET;

namespace Gridwise.Events;

/// <summary>The developer panel's page on events. It can start, move, end and finish them, and shows why one didn't start.</summary>
public sealed partial class PuzzleEvents
{
    private static readonly Dictionary<PuzzleEvent.Error, string> Reasons = new()
    {
        [PuzzleEvent.Error.Entry_XP_NotMet] = "Not earned enough XP",
        [PuzzleEvent.Error.Entry_Puzzles_NotMet] = "Not completed enough Puzzles",
        [PuzzleEvent.Error.Insufficient_Time_Remaining] = "Not enough time remaining",
        [PuzzleEvent.Error.Insufficient_Puzzles_Available] = "Not enough puzzles available",
    };

    private int minutes;
    private string told = "";

    private void DrawDeveloperPage()
    {
        if (active.Count + upcoming.Count + parked.Count == 0)
            CP.Text("No event is held or to come.");
        ImGui.InputInt("Minutes from now", ref minutes);
        minutes = Math.Max(0, minutes);
        CP.Text(told);
        foreach (var held in active.ToArray())
        {
            CP.Text($"{held.ID} {held.Type} \"{held.Title}\" {held.GetPercentageCompleted()} %, {held.BuildRemainingText()} left\n{held.GetDebugData()}");
            if (
                held is PieceEvent pieces
                && ImGui.Button($"Win a piece##{held.ID}")
                && pieces.Pieces.Find(static piece => !piece.Collected)?.PuzzleLocation is { } place
            )
                ShowingPuzzleCompleted(place.type, place.ID);
            ImGui.SameLine();
            if (ImGui.Button($"End##{held.ID}"))
                held.Expire(minutes);
            ImGui.SameLine();
            if (ImGui.Button($"Finish##{held.ID}"))
                Finish(held);
        }
        foreach (var (held, reason) in parked.ToArray())
            DrawWaiting(held, $", waits: {Reasons.GetValueOrDefault(reason)}");
        foreach (var held in upcoming.OrderBy(static held => held.StartDate).ToArray())
            DrawWaiting(
                held,
                held.StartDate <= GameSaveManager.TimeNow() && active.Exists(other => other.Type == held.Type)
                    ? ", waits: another event of its kind is held"
                    : ""
            );
    }

    /// <summary>Finishes the event and pays its reward, as if the player had won everything.</summary>
    private static void Finish(PuzzleEvent held)
    {
        held.CollectRewards();
        GameSaveManager.Debug_CompleteEvent(held.ID);
        held.UseCurrencyRewards();
    }

    private void DrawWaiting(PuzzleEvent held, string why)
    {
        CP.Text($"{held.ID} {held.Type} \"{held.Title}\" from {held.StartDate:d} to {held.EndDate:d}{why}");
        if (ImGui.Button($"Begin##{held.ID}"))
            DebugCommence(held, minutes);
        ImGui.SameLine();
        if (ImGui.Button($"Hold it this week##{held.ID}"))
            held.DebugAdd(GameSaveManager.TimeNow().Date, GameSaveManager.TimeNow().Date.AddDays(7), held.Title);
        ImGui.SameLine();
        if (ImGui.Button($"Finish##{held.ID}"))
            GameSaveManager.Debug_CompleteEvent(held.ID);
    }

    /// <summary>Starts an event now or at a set time. Shows the reason if it can't start.</summary>
    private void DebugCommence(PuzzleEvent held, int inMins)
    {
        if (active.Exists(other => other.Type == held.Type))
        {
            told = $"Another event of the kind {held.Type} is held.";
            return;
        }
        held.DebugCommence(inMins);
        parked.RemoveAll(entry => entry.Event == held);
        if (!upcoming.Contains(held))
            upcoming.Add(held);
        told =
            inMins > 0 ? ""
            : Begin(held, true) is var reason && active.Contains(held) ? ""
            : $"Upcoming event ({held.Title}) failed to start ({Reasons.GetValueOrDefault(reason, reason.ToString())}), removing";
    }
}
