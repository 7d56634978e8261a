using System.Diagnostics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Player.Save;
using Gridwise.Player.Wallet;
using Gridwise.Rules;
using static Gridwise.Game.Tests.Save.SavedGame;

namespace Gridwise.Game.Tests.Save;

/// <summary>Random weeks of a player with two or three computers: some are copies of others, have wrong clocks, are out of reach, lose their power, get back the data of an earlier day or go back to an earlier version of the game for an evening; and the server may be set back. Each week has an account of its own of what was earned, spent and won, and in the end all computers have to agree with it.</summary>
internal sealed class RandomWeeks : IDisposable
{
    public const string Word = "random-weeks";

    private const int Board = 1_000_000, Days = 30, Hideable = 3;

    private readonly Random random;
    private readonly IMeetingPlace place;
    private readonly string root = Directory.CreateTempSubdirectory("gridwise-week-").FullName;
    private readonly List<Computer> computers = [];
    private readonly HashSet<int> solved = [], gifts = [], hidden = [];
    private readonly List<string> diary = [];
    private DateTime now = new(2026, 10, 14, 7, 0, 0);
    private int coins = 600, tokens = 100, puzzle, board, ink = 1;

    private RandomWeeks(int seed)
    {
        random = new(seed);
        // An account is slower, and has its own ways.
        place = seed % 5 == 0 ? new MortalAccount() : new SharedFolder();
    }

    /// <summary>Lives through so many weeks, and tells which of them didn't end even.</summary>
    public static int Run(int weeks, int first)
    {
        var (clock, wrong) = (Stopwatch.StartNew(), 0);
        Parallel.For(first, first + weeks, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, seed =>
        {
            using var week = new RandomWeeks(seed);
            if (week.Live() is not { } difference) return;
            Interlocked.Increment(ref wrong);
            lock (clock) Console.WriteLine($"Week {seed}: {difference}\n  {string.Join("\n  ", week.diary)}");
        });
        Console.WriteLine($"{weeks} weeks in {clock.Elapsed.TotalMinutes:0.0} minutes, {wrong} of them wrong");
        return wrong == 0 ? 0 : 1;
    }

    public void Dispose()
    {
        foreach (var computer in computers) computer.Game.Dispose();
        place.Dispose();
        Directory.Delete(root, true);
    }

    private string? Live()
    {
        try
        {
            computers.Add(new(SavedGame.Start()));
            computers[0].Game.Close();
            // Many play for a while before they have a second computer.
            for (var alone = random.Next(4); alone > 0; alone--) Evening(computers[0]);
            var others = random.Next(1, 3);
            for (; others > 0; others--)
            {
                computers.Add(new(SavedGame.Start()));
                computers[^1].Game.Close();
                if (random.Next(2) == 0) CopyFolder(computers[0], computers[^1]);
            }
            foreach (var computer in computers)
            {
                computer.Clock = random.Next(4) switch { 0 => TimeSpan.FromMinutes(30), 1 => TimeSpan.FromDays(-1), _ => default };
                for (var apart = random.Next(3); apart > 0; apart--) Evening(computer);
            }
            foreach (var computer in computers) Share(computer);
            for (var day = 0; day < Days; day++)
                for (var evening = random.Next(1, 4); evening > 0; evening--) Evening(computers[random.Next(computers.Count)]);
            for (var round = 0; round < 3; round++)
                foreach (var computer in computers) Evening(computer, plays: false);
            return computers.Select(Compare).FirstOrDefault(static difference => difference is not null);
        }
        catch (Exception problem)
        {
            return problem.ToString();
        }
    }

    private string? Compare(Computer computer)
    {
        Begin(computer);
        var cards = Enumerable.Range(0, GameSaveManager.rewards.TotalAwardedGiftCards).Sum(static i => BonusCard.Read(GameSaveManager.rewards.GetAwardedGiftCards(i)!)!.Value.Coins);
        var has = (GameSaveManager.Coins + cards, GameSaveManager.Tokens, GameSaveManager.Stats.PuzzlesCompleted, GameSaveManager.instance!.RetreiveSaveData(PuzzleType.Sudoku, Board, out _, out _, out _)?.FirstOrDefault() ?? 0, GameSaveManager.InkColor_Index, TellHidden(static id => GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, id)));
        var should = (coins, tokens, solved.Count, board, ink, TellHidden(hidden.Contains));
        computer.Game.Close();
        return has == should ? null : $"computer {computers.IndexOf(computer)} has {has} and should have {should} (coins with cards, tokens, solved, board, ink, hidden)";

        static string TellHidden(Func<int, bool> isHidden) => string.Join(' ', Enumerable.Range(1, Hideable).Where(isHidden));
    }

    /// <summary>Everybody has heard of everything, as far as that went.</summary>
    private bool AllIsTold => computers.TrueForAll(static computer => computer.IsShared && computer.HasToldAll);

    private bool AllIsShared => computers.TrueForAll(static computer => computer.IsShared);

    private void Share(Computer computer)
    {
        computer.Game.Begin(now += TimeSpan.FromSeconds(7.31));
        place.Join(computer.Game);
        // Data from before would end the sharing.
        (computer.IsShared, computer.Backup) = (true, null);
    }

    private void Evening(Computer computer, bool plays = true)
    {
        now = now.AddHours(random.Next(1, 9)).AddSeconds(3.7);
        if (plays) HaveServerFail();
        // Another computer's data can only be lost where somebody else has it too.
        if (plays && computer.HasToldAll && random.Next(12) == 0 && computer.Backup is { } backup) Note(computer, "gets back its data of an earlier day", () => Replace(backup, computer.Game.Folder));
        else if (random.Next(6) == 0) computer.Backup = Copy(computer.Game.Folder);
        if (plays && computer.HasToldAll && place is SharedFolder && random.Next(15) == 0 && computers.Find(other => other != computer && other.IsShared) is { } newer) CopyFolder(newer, computer);
        // The way to the others may be cut for the evening, only at first or only in the end.
        var (cutAtFirst, cutInTheEnd) = plays && computer.IsShared ? random.Next(12) switch { 0 => (true, true), 1 => (true, false), 2 => (false, true), _ => (false, false) } : default;
        var (told, hadToldAll) = (AllIsTold && !cutAtFirst, computer.HasToldAll);
        var goesBack = plays && random.Next(15) == 0;
        if (goesBack) Note(computer, "goes back to an earlier version", () => SetVersion(computer, GameSaveManager.SaveSettingsVersion + 1));
        if (cutAtFirst) Note(computer, "begins out of reach", () => Cut(true));
        Begin(computer);
        if (GameSaveManager.instance!.AwaitsChoice) throw new InvalidOperationException("The player is asked which save is his.");
        // A board and a choice are only followed where nobody could have gone on with an older one.
        if (told && plays && !goesBack)
        {
            GameSaveManager.instance.SaveGameData(PuzzleType.Sudoku, Board, [(byte)++board], -2, 5, false, true);
            GameSaveManager.InkColor_Index = ink = random.Next(5);
            diary.Add($"{computers.IndexOf(computer)} goes on with board {board}, ink {ink}");
        }
        for (var deeds = plays ? random.Next(1, 5) : 0; deeds > 0; deeds--) DoSomething(computer);
        computer.Game.StepSeconds(1);
        if (cutAtFirst != cutInTheEnd) Note(computer, cutInTheEnd ? "is cut off" : "is within reach again", () => Cut(cutInTheEnd));
        computer.HasToldAll = false;
        if (plays && random.Next(8) == 0)
        {
            Note(computer, "loses its power", () =>
            {
                GameSaveManager.instance.performSaveSettings();
                computer.Game.World.Preferences.Finish();
                computer.Game.Kill();
            });
        }
        else
        {
            if (computer.IsShared)
            {
                HandOn(computer.Game);
                // The later version has still to tell what only it knows, and to take in what was played meanwhile.
                computer.HasToldAll = !cutInTheEnd && CloudSaveManager.Values.IsComplete && (hadToldAll || !goesBack);
            }
            computer.Game.AssertNoErrors();
            computer.Game.Close();
        }
        if (cutInTheEnd) Cut(false);
        if (goesBack) SetVersion(computer, GameSaveManager.SaveSettingsVersion);
    }

    /// <summary>Its disk is lost at times, and a copy of an earlier day put back.</summary>
    private void HaveServerFail()
    {
        if (place is not MortalAccount account || !AllIsShared || random.Next(8) is not (var what and < 2)) return;
        account.Stop();
        if (what == 0) account.Keep();
        else if (account.HasCopy)
        {
            diary.Add($"{now:ddd HH:mm} the server is set back");
            account.PutBack();
            foreach (var computer in computers) computer.HasToldAll = false;
        }
        account.Start();
    }

    private void Cut(bool off)
    {
        if (place is SharedFolder folder) folder.Move(off);
        else if (place is MortalAccount account && off) account.Stop();
        else ((MortalAccount)place).Start();
    }

    /// <summary>The save as a game of another version has left it.</summary>
    private void SetVersion(Computer computer, int version)
    {
        using var log = new Log(root);
        var saved = new Preferences(Path.Combine(computer.Game.Folder, "preferences.json"), log);
        saved.SetInt($"{SaveOwners.First}.{SaveKeys.Version}", version);
        saved.Save();
        saved.Finish();
    }

    private void Begin(Computer computer)
    {
        computer.Game.Begin(now + computer.Clock);
        computer.Game.StepSeconds(2);
    }

    private void DoSomething(Computer computer)
    {
        switch (random.Next(8))
        {
            case 7 when random.Next(1, Hideable + 1) is var id && !GameSaveManager.IsPuzzleHidden(PuzzleType.Sudoku, id) is var hides:
                Note(computer, $"{(hides ? "hides" : "brings back")} {id}", () => GameSaveManager.RecordHiddenPuzzle(PuzzleType.Sudoku, id, hides));
                if (hides) hidden.Add(id);
                else hidden.Remove(id);
                break;
            case 0 or 1:
                Note(computer, $"solves {++puzzle}", () => Solve(puzzle));
                solved.Add(puzzle);
                coins += 50;
                break;
            // Perhaps another computer has solved it too, and neither knows.
            case 2 when puzzle > 0 && random.Next(1, puzzle + 1) is var same && !GameSaveManager.instance!.RetreiveCompleted(PuzzleType.Sudoku, same, out _, out _):
                if (solved.Add(same)) coins += 50;
                Note(computer, $"solves {same} too", () => Solve(same));
                break;
            case 3 when GameSaveManager.Coins >= 30:
                Note(computer, "is helped for 30", () => Transactions.Spent_HelperUsed(Transactions.Helper.SolveCell, 30, PuzzleType.Sudoku, ++puzzle + 10_000));
                coins -= 30;
                break;
            case 4 when GameSaveManager.Tokens >= 2:
                Note(computer, "plays again for 2", () => Transactions.Spent_PuzzleReplayed(2, PuzzleType.Sudoku, random.Next(1, 1000)));
                tokens -= 2;
                break;
            case 5 when random.Next(1, 6) is var gift && !GameSaveManager.HasShownMessage($"GIFT{gift}"):
                if (gifts.Add(gift)) coins += 250;
                Note(computer, $"takes gift {gift}", () =>
                {
                    GameSaveManager.instance!.ShownMessage($"GIFT{gift}");
                    GameSaveManager.rewards.StoreGiftcardReward("COIN.250", $"gift{gift}");
                });
                break;
            case 6 when GameSaveManager.rewards.GetAwardedGiftCards(0) is { } card:
                Note(computer, $"uses {card}", () => GameSaveManager.rewards.ActiveGiftcardReward(card));
                break;
        }
    }

    private void CopyFolder(Computer from, Computer to)
    {
        Note(to, $"becomes a copy of {computers.IndexOf(from)}", () => Replace(from.Game.Folder, to.Game.Folder));
        (to.IsShared, to.HasToldAll, to.Backup) = (from.IsShared, from.HasToldAll, null);
    }

    private void Note(Computer computer, string what, Action deed)
    {
        diary.Add($"{now:ddd HH:mm} {computers.IndexOf(computer)} {what}");
        deed();
    }

    private string Copy(string folder)
    {
        var copy = Directory.CreateDirectory(Path.Combine(root, Path.GetRandomFileName())).FullName;
        Replace(folder, copy);
        return copy;
    }

    private static void Replace(string from, string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder)) File.Delete(file);
        foreach (var file in Directory.EnumerateFiles(from)) File.Copy(file, Path.Combine(folder, Path.GetFileName(file)));
    }

    private sealed class Computer(Driver game)
    {
        public Driver Game => game;

        public TimeSpan Clock { get; set; }

        public string? Backup { get; set; }

        public bool IsShared { get; set; }

        public bool HasToldAll { get; set; }
    }
}
