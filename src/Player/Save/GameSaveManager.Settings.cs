using System.Text.Json;

namespace Gridwise.Player.Save;

/// <summary>The player's options, and the records that are saved with them.</summary>
public sealed partial class GameSaveManager
{
    [Flags]
    public enum SettingsChanged
    {
        Nothing = 0,
        MusicVolume = 1,
        SoundFXVolume = 2,
        PlayingTips = 4,
        InkColor = 8,
        Stats = 16,
        XP = 32,
        HelperCosts = 256,
    }

    public const float UsualMusicVolume = 0.25f;
    public const float UsualSfxVolume = 0.75f;

    /// <summary>The format for the time of the last save.</summary>
    public const string LastRunForm = "d.M.yyyy.H.m";

    private static readonly Color[] Inks =
    [
        new(0.352f, 0.352f, 0.352f),
        Color.Bytes(4, 84, 212),
        Color.Bytes(146, 4, 212),
        Color.Bytes(178, 4, 17),
        Color.Bytes(13, 154, 10),
    ];

    public static float MusicVolume
    {
        get => (float)SaveParts.MusicVolume.Value;
        set => SaveParts.MusicVolume.Value = value;
    }

    public static float SFXVolume
    {
        get => (float)SaveParts.EffectsVolume.Value;
        set => SaveParts.EffectsVolume.Value = value;
    }

    public static int InkColor_Index
    {
        get => SaveParts.Ink.Value;
        set => SaveParts.Ink.Value = value;
    }

    /// <summary>The color that the player writes in.</summary>
    public static Color InkColor => Inks[InkColor_Index];

    public static IReadOnlyList<Color> InkColors => Inks;

    public void SaveUserSettings() => SaveSettings();

    private static void SaveStatistics()
    {
        CloudSaveManager.Set(SaveKeys.Statistics, Encrypt(Stats.GetSaveData()));
        if (!Stats.XP_NeedsSaving || Stats.GetXP_SaveData() is not { Length: > 0 } experience)
            return;
        CloudSaveManager.Set(SaveKeys.Experience, Encrypt(experience));
        Stats.XP_NeedsSaving = false;
    }

    private static void SaveBalances() => CloudSaveManager.Set(SaveKeys.Balances, WriteBalances());

    /// <summary>The balances to store. They include rewards that the player hasn't collected yet.</summary>
    private static string WriteBalances() => buildCurrencyString(Tokens + Money.Uncollected.Tokens, Coins + Money.Uncollected.Coins);

    private static void SaveTasksAndCards()
    {
        CloudSaveManager.Set(SaveKeys.Suggestions, tasks.GetSaveData());
        CloudSaveManager.Set(SaveKeys.Boosts, rewards.GetSaveData());
        CloudSaveManager.Set(SaveKeys.Cards, rewards.GetAvailableSaveData());
    }

    private static void SaveLastRun() => CloudSaveManager.Set(SaveKeys.LastRun, TimeNow(LastRunForm));

    /// <summary>Reads statistics, balances, suggestions and cards; false if there is no save.</summary>
    private static bool LoadSettings()
    {
        if (CloudSaveManager.GetInt(SaveKeys.Version, true) != SaveSettingsVersion)
            return false;
        if (ReadStatistics(true) is { } statistics)
            Now.Stats = statistics;
        ReadPurse(CloudSaveManager.GetString(SaveKeys.Balances, true));
        ReadTasks(true);
        ReadBoosts(true);
        ReadCards(true);
        return true;
    }

    /// <summary>Reads the statistics with the experience points; null if they are missing or invalid.</summary>
    private static Statistics? ReadStatistics(bool local)
    {
        var text = DecryptOrNothing(CloudSaveManager.GetString(SaveKeys.Statistics, local), SaveKeys.Statistics);
        if (text.Length == 0)
            return null;
        try
        {
            var read = Statistics.FromSaveData(text);
            var experience = DecryptOrNothing(CloudSaveManager.GetString(SaveKeys.Experience, local), SaveKeys.Experience);
            if (experience.Length > 0)
                World.Guard("Reading the experience points", () => read.LoadXP(experience, true));
            return read;
        }
        catch (JsonException exception)
        {
            World.Log.Error("The saved statistics can't be read; they are counted anew from the puzzles", exception);
            return null;
        }
    }

    private static void ReadTasks(bool local) =>
        World.Guard("Reading the suggestions", () => tasks.RestoreSaveData(CloudSaveManager.GetString(SaveKeys.Suggestions, local)));

    private static void ReadBoosts(bool local) =>
        World.Guard("Reading the boosts", () => rewards.RestoreSaveData(CloudSaveManager.GetString(SaveKeys.Boosts, local)));

    private static void ReadCards(bool local) =>
        World.Guard("Reading the bonus cards", () => rewards.RestoreAwardedCards(CloudSaveManager.GetString(SaveKeys.Cards, local)));
}
