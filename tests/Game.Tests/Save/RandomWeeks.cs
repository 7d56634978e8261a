using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Rules;

namespace Gridwise.Game.Tests.Save;

/// <summary>Simulates random players with two or three computers for a month or longer.
/// The events are listed in <c>Events</c>, the player's actions in <c>Deeds</c>. Each action leaves a mark in the save.
/// At every start, the balances must match these marks, and at the end, all computers must know every action.</summary>
internal sealed partial class RandomWeeks : IDisposable
{
    public const string Word = "random-weeks";

    private const int Board = 1_000_000;

    private readonly Random random;
    private readonly IMeetingPlace place;
    private readonly string guest;
    private readonly string root = Directory.CreateTempSubdirectory("gridwise-week-").FullName;
    private readonly List<Computer> computers = [];
    private readonly List<string> diary = [];
    private DateTime now = new(2026, 10, 14, 7, 0, 0);

    private RandomWeeks(int seed, EarlierGame? earlier)
    {
        (random, this.earlier, guest) = (new(seed), earlier, $"guest{seed}@example.org");
        place = HasAccount(seed) ? new MortalAccount() : new SharedFolder();
    }

    /// <summary>Runs this many simulations. Returns the exit code.</summary>
    /// <param name="earlier">The test program of an earlier version of the game, which one of the computers uses for a while.</param>
    public static int Run(int lives, int first, string? earlier = null)
    {
        var version = earlier is null ? null : new EarlierGame(Path.GetFullPath(earlier));
        // Those with an account take longest, so begin with them.
        var code = Trials.Run("Life", [.. Enumerable.Range(first, lives).OrderByDescending(HasAccount)], Play);
        if (Inn.IsValueCreated)
            Task.Run(static async () => await Inn.Value.DisposeAsync()).Wait();
        return code;

        string? Play(int seed)
        {
            using var life = new RandomWeeks(seed, version);
            return life.Live() is { } difference ? $"{difference}\n  {string.Join("\n  ", life.diary)}" : null;
        }
    }

    /// <summary>Some simulations use an account. It is slower, and behaves differently.</summary>
    private static bool HasAccount(int seed) => seed % 5 == 0;

    public void Dispose()
    {
        foreach (var computer in computers)
            computer.Game.Dispose();
        place.Dispose();
        Directory.Delete(root, true);
    }

    private string? Live()
    {
        try
        {
            computers.Add(new(SavedGame.Start()));
            computers[0].Game.Close();
            // Many players only have one computer at first.
            for (var alone = random.Next(4); alone > 0; alone--)
                Evening(computers[0]);
            var others = random.Next(1, 3);
            for (; others > 0; others--)
            {
                computers.Add(new(SavedGame.Start()));
                computers[^1].Game.Close();
                if (earlier is null && random.Next(2) == 0)
                    Note(computers[^1], CopyFolder(computers[0], computers[^1]));
            }
            foreach (var computer in computers)
            {
                // Use different clocks, as ledger entries are distinguished by the exact time, and real clocks are never equal.
                computer.Clock =
                    random.Next(4) switch
                    {
                        0 => TimeSpan.FromMinutes(30),
                        1 => TimeSpan.FromDays(-1),
                        _ => default,
                    } + TimeSpan.FromTicks(12_347 * (computers.IndexOf(computer) + 1));
                for (var apart = random.Next(3); apart > 0; apart--)
                    Evening(computer);
            }
            foreach (var computer in computers)
                Share(computer);
            computers[random.Next(computers.Count)].HasEarlierGame = earlier is not null;
            // The ledger drops entries after ten days, and most errors need a backup from before that.
            for (var days = random.Next(4) == 0 ? 90 : 30; days > 0; days--)
            {
                now = now.Date.AddDays(1).AddHours(7);
                for (var evenings = random.Next(1, 4); evenings > 0; evenings--)
                    Evening(computers[random.Next(computers.Count)]);
            }
            foreach (var computer in computers)
                computer.HasEarlierGame = false;
            for (var round = 0; round < 3; round++)
                foreach (var computer in computers)
                    Evening(computer, plays: false);
            return Compare();
        }
        catch (Exception problem)
        {
            return problem.ToString();
        }
    }

    /// <summary>Describes a difference between the computers, or something missing on one of them; null if all is well.</summary>
    private string? Compare()
    {
        var found = computers.ConvertAll(Read);
        // An earlier version has different rules for settings.
        if (earlier is not null)
            found = found.ConvertAll(state => state with { Board = board, Ink = ink, Hidden = TellHidden(hidden.Contains) });
        var different = found.FindIndex(state => state != found[0]);
        if (different > 0)
            return $"computer 0 has {found[0]}, and computer {different} has {found[different]}";
        var should = new State(TellDeeds(done.ContainsKey), found[0].Coins, found[0].Tokens, board, ink, TellHidden(hidden.Contains));
        return hasLost || found[0] == should ? null : $"they have {found[0]}, and should have {should}";

        State Read(Computer computer)
        {
            Begin(computer);
            var state = new State(
                TellDeeds(GameSaveManager.HasShownMessage),
                GameSaveManager.Coins + CoinsOnCards,
                GameSaveManager.Tokens,
                GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, Board, out _, out _, out _)?.FirstOrDefault() ?? 0,
                GameSaveManager.InkColor_Index,
                TellHidden(static id => GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, id))
            );
            computer.Game.Close();
            return state;
        }
    }

    private void Share(Computer computer)
    {
        computer.Game.Begin(now += TimeSpan.FromSeconds(7.31));
        place.Join(computer.Game);
        // Restoring older backups would end the sharing.
        computer.IsShared = true;
        computer.Backups.Clear();
    }

    private void Evening(Computer computer, bool plays = true)
    {
        now = now.AddHours(random.Next(1, 6)).AddSeconds(3.7);
        var evening = new Course();
        if (plays)
            foreach (var (onceIn, happen) in Events)
                if (random.Next(onceIn) == 0 && happen(computer, evening) is { } what)
                    Note(computer, what);
        if (computer.HasEarlierGame)
        {
            PlayEarlierGame(computer, evening);
            return;
        }
        var (told, hadToldAll) = (AllIsTold && !evening.BeginsCutOff && !evening.BeginsBeforeSync, computer.HasToldAll);
        if (evening.BeginsBeforeSync)
            ((SharedFolder)place).HoldBack();
        if (evening.BeginsCutOff)
            Cut(true);
        if (evening.IsOfEarlierVersion)
            SetVersion(computer, GameSaveManager.SaveSettingsVersion + 1);
        Begin(computer);
        computer.HasToldAll = false;
        told &= !IsSignedOut;
        computer.LacksOwn &= evening.BeginsCutOff || evening.BeginsBeforeSync || evening.IsOfEarlierVersion || IsSignedOut;
        if (computer.IsShared && IsSignedOut && !evening.BeginsCutOff && !evening.IsOfEarlierVersion && (!plays || random.Next(3) == 0))
            SignInAgain(computer);
        // Only continue a board or change a setting if nobody can have continued an older one.
        if (told && plays && !evening.IsOfEarlierVersion)
            GoOnWithBoard(computer);
        if (evening.Meanwhile is { } other)
        {
            Play(computer);
            isOneOpen = true;
            Evening(other);
            isOneOpen = false;
            computer.Game.World.Enter();
            // In this time, it has checked for the others' progress.
            computer.Game.StepSeconds(40);
            CheckPurse(computer);
        }
        if (plays)
            Play(computer);
        computer.Game.StepSeconds(1);
        if (evening.BeginsCutOff != evening.EndsCutOff)
            Cut(evening.EndsCutOff);
        End(computer, evening, hadToldAll);
        if (evening.EndsCutOff)
            Cut(false);
        if (evening.BeginsBeforeSync)
            ((SharedFolder)place).Fetch($"{{0}}.save ({diary.Count}).json", random.Next(2) == 0);
        if (evening.IsOfEarlierVersion)
            SetVersion(computer, GameSaveManager.SaveSettingsVersion);
    }

    private void End(Computer computer, Course evening, bool hadToldAll)
    {
        if (evening.EndsWithoutPower)
        {
            GameSaveManager.instance!.performSaveSettings();
            computer.Game.World.Preferences.Finish();
            computer.Game.Kill();
            return;
        }
        if (computer.IsShared)
        {
            SavedGame.HandOn(computer.Game);
            // The later version still has to send what only its own save contains, and to merge what was played meanwhile.
            computer.HasOwnName |= !evening.EndsCutOff;
            computer.HasToldAll = !evening.EndsCutOff && !IsSignedOut && CloudSaveManager.Values.IsComplete && (hadToldAll || !evening.IsOfEarlierVersion);
        }
        computer.Game.AssertNoErrors();
        computer.Game.Close();
    }

    private void Play(Computer computer)
    {
        for (var deeds = random.Next(1, 5); deeds > 0; deeds--)
            if (Deeds[random.Next(Deeds.Length)](computer) is { } what)
                Note(computer, what);
    }

    private void Begin(Computer computer)
    {
        computer.Game.Begin(now + computer.Clock);
        computer.Game.StepSeconds(2);
        if (GameSaveManager.instance!.AwaitsChoice)
            throw new InvalidOperationException($"The player of computer {computers.IndexOf(computer)} is asked which save is his.");
        CheckPurse(computer);
    }

    private void Note(Computer computer, string what) => diary.Add($"{now:MMM dd HH:mm} {computers.IndexOf(computer)} {what}");

    /// <summary>The state of the save as the player sees it. Actions and hidden puzzles are listed as text.</summary>
    private sealed record State(string Deeds, int Coins, int Tokens, int Board, int Ink, string Hidden);

    private sealed class Computer(Driver game)
    {
        public Driver Game => game;

        public TimeSpan Clock { get; set; }

        /// <summary>Backups of its data folder, oldest first.</summary>
        public List<string> Backups { get; } = [];

        public bool IsShared { get; set; }

        public bool HasEarlierGame { get; set; }

        /// <summary>Whether it was connected to the others since its folder was copied.</summary>
        public bool HasOwnName { get; set; }

        /// <summary>Whether its data folder was replaced, and it hasn't yet read back what it had shared before.</summary>
        public bool LacksOwn { get; set; }

        /// <summary>Whether all of its progress is stored in the shared place.</summary>
        public bool HasToldAll { get; set; }
    }
}
