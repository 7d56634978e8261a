using Microsoft.Data.Sqlite;

namespace Gridwise.Player.Save;

/// <summary>Converts the save of earlier versions, a separate database. That file is only read, and only once.
/// If there is a newer save by then, that keeps its settings and balances, and only the old puzzles are added.</summary>
public sealed partial class GameSaveManager
{
    private const string ConvertedKey = "qvxl.db.converted";
    private const int Converted = 180;

    private LegacySave? legacy;

    private void OpenLegacyDatabase()
    {
        var path = Path.Combine(World.Options.DataFolder, LegacySave.FileName);
        if (World.Preferences.GetInt(ConvertedKey) == Converted || !File.Exists(path))
            return;
        try
        {
            legacy = new LegacySave(path);
        }
        catch (SqliteException exception)
        {
            World.Log.Error("The save of an earlier version can't be opened", exception);
        }
    }

    private bool convertDBToCloud(bool isAlone)
    {
        if (legacy is null)
            return false;
        using (legacy)
        {
            if (isAlone && legacy.ReadSettings() is { } settings)
            {
                (MusicVolume, SFXVolume, InkColor_Index) = (settings.Music, settings.Effects, settings.Ink);
                Money.Set(new(settings.Coins ?? Coins, settings.Tokens ?? Tokens));
                if (settings.Statistics is { } statistics)
                    Now.Stats = statistics;
                if (settings.Tasks is { } savedTasks)
                    tasks.RestoreSaveData(savedTasks);
                if (settings.Cards is { } cards)
                    rewards.RestoreSaveData(cards);
                if (settings.AwardedCards is { } awarded)
                    rewards.RestoreAwardedCards(awarded);
                Now.LoadedSettings = Now.LocalCurrencyValid = true;
            }
            foreach (var action in legacy.ReadActions())
                ShownMessage(action, false);
            foreach (var (issue, time) in legacy.ReadIssueTimes())
                SaveParts.IssuesAccessed.Entries.TryAdd(issue, time);
            SaveParts.IssuesAccessed.Changed(soon: false);
            foreach (var (name, table) in Now.PuzzleTables)
            {
                var earlier = new CloudPuzzleTable(table.puzzleType);
                legacy.ReadPuzzles(name, earlier);
                table.Add(earlier);
            }
        }
        legacy = null;
        Now.ReadOnce = true;
        // Mark it last, so that an interrupted start converts it again.
        if (CloudPerformSave())
        {
            World.Preferences.SetInt(ConvertedKey, Converted);
            World.Preferences.Save();
        }
        return true;
    }
}
