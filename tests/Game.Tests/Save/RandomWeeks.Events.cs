using Gridwise.Engine;
using Gridwise.Files;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Player.PlayerServices;
using Gridwise.Player.Save;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Game.Tests.Save;

/// <summary>The things that can happen to the player's computers, and to the place where they share the save.</summary>
internal sealed partial class RandomWeeks
{
    private const int KeptBackups = 5;

    /// <summary>Whether actions may have been lost on all disks. If so, the computers only have to agree on the remaining ones.</summary>
    private bool hasLost;

    /// <summary>Whether a computer has got back old data, so that what it did since may only be stored in the shared place.
    /// Later backups of the server include it, too.</summary>
    private bool dependsOnPlace;

    /// <summary>The events before an evening, each with its average interval.
    /// They affect the computer used next, and return their text for the diary, or null if they aren't possible now.
    /// To add one, add it here; if it affects the evening, it sets that in <see cref="Course"/>.</summary>
    private (int OnceIn, Func<Computer, Course, string?> Happen)[] Events =>
        [(6, BackUp), (12, BeCutOff), (8, LosePower), (10, StayOpen), (25, HaveGuest), .. earlier is null ? Setbacks : []];

    /// <summary>Not with an earlier version, which counts copied and restored data twice.</summary>
    private (int OnceIn, Func<Computer, Course, string?> Happen)[] Setbacks =>
        [
            (12, GetOldData),
            (25, PlayBeforeSync),
            (15, BecomeCopy),
            (15, GoBackToEarlierVersion),
            (40, KeepServer),
            (40, SetServerBack),
            (100, SetBothBack),
            (60, EmptyFolder),
            (40, LoseAccount),
            (40, MoveServer),
        ];

    private bool isOneOpen;

    /// <summary>An earlier version of the game, for testing both together.</summary>
    private readonly EarlierGame? earlier;

    /// <summary>The server on which guests have their accounts if the player has none.</summary>
    private static readonly Lazy<TestServer> Inn = new(static () => Task.Run(static () => TestServer.Start()).Result);

    private string? address;

    /// <summary>Whether the progress on this computer isn't shared, as nobody is signed in.</summary>
    private bool IsSignedOut => place is AccountPlace && (Firebase_FireStoreV2.Player is null || Firebase_FireStoreV2.IsRefused);

    private bool AllAreShared => computers.TrueForAll(static computer => computer.IsShared);

    /// <summary>Whether every computer has sent and merged everything it could.</summary>
    private bool AllIsTold => computers.TrueForAll(static computer => computer.IsShared && computer.HasToldAll);

    private string? KeepServer(Computer computer, Course evening)
    {
        if (place is not MortalAccount account || !AllAreShared)
            return null;
        account.Stop();
        account.Keep();
        account.Start();
        dependsOnPlace = false;
        return "the server is copied";
    }

    /// <summary>Simulates the loss of the server's disk, and restores the backup.</summary>
    private string? SetServerBack(Computer computer, Course evening)
    {
        if (place is not MortalAccount { HasCopy: true } account || !AllAreShared)
            return null;
        account.Stop();
        account.PutBack();
        account.Start();
        ForgetTold();
        return "the server is set back";
    }

    /// <summary>What the computer has done since the backup is lost. Nothing may count only partly.</summary>
    private string? SetBothBack(Computer computer, Course evening)
    {
        if (computer.Backups.Count == 0 || SetServerBack(computer, evening) is not { } what)
            return null;
        Replace(computer.Backups[0], computer.Game.Folder);
        hasLost = true;
        return $"{what}, and gets back its data of {Path.GetFileName(computer.Backups[0])}";
    }

    private string? EmptyFolder(Computer computer, Course evening)
    {
        if (place is not SharedFolder folder || !AllAreShared)
            return null;
        foreach (var file in Directory.EnumerateFiles(folder.Path))
            File.Delete(file);
        ForgetTold();
        return "the shared folder is emptied";
    }

    private void ForgetTold()
    {
        foreach (var computer in computers)
            computer.HasToldAll = false;
        hasLost |= dependsOnPlace;
    }

    /// <summary>The player deletes the account, maybe on another computer. The next account is new and empty.</summary>
    private string? LoseAccount(Computer computer, Course evening)
    {
        // After a computer's data folder was replaced, its own progress may only be stored in the account.
        if (place is not MortalAccount account || !AllIsTold || computers.Exists(static one => one.LacksOwn))
            return null;
        account.Delete();
        foreach (var each in computers)
            each.HasToldAll = false;
        return "the account is deleted";
    }

    /// <summary>The server gets a new address, where nobody is signed in.</summary>
    private string? MoveServer(Computer computer, Course evening)
    {
        if (place is not MortalAccount account || !AllAreShared || isOneOpen)
            return null;
        address = address == account.Address ? account.Address.Replace("127.0.0.1", "localhost", StringComparison.Ordinal) : account.Address;
        foreach (var each in computers)
            Change(each, saved => saved.SetString("Server", address));
        return $"the server is at {address}";
    }

    /// <summary>The server no longer knows the player, who follows the instructions on the account page.</summary>
    private void SignInAgain(Computer computer)
    {
        SignOut(computer);
        SignIn(computer, static server => AccountPlace.Enter(server));
        Note(computer, "signs in again");
    }

    private static Firebase_Auth Accounts => Firebase_Auth.Instance ?? World.Current.Root.Add<Firebase_Auth>();

    private static void SignOut(Computer computer) => Wait(computer, Accounts.Leave());

    private void SignIn(Computer computer, Func<ServerConnection, Task<Account>> way)
    {
        Wait(computer, Accounts.SignInWith(() => way(Firebase_App.Server!)));
        // Other computers' progress is merged at the next start.
        computer.Game.Close();
        Begin(computer);
    }

    private static void Wait(Computer computer, Task going)
    {
        computer.Game.StepUntil(() => going.IsCompleted, 60, "the server");
        going.GetAwaiter().GetResult();
        computer.Game.StepSeconds(2);
    }

    /// <summary>Somebody else signs in on this computer, plays and signs out. Neither player's game may contain anything of the other's.</summary>
    private string? HaveGuest(Computer computer, Course evening)
    {
        var account = place as MortalAccount;
        if (account is not null && !AllAreShared)
            return null;
        // The guests' server also moves.
        var host = random.Next(2) == 0 ? "127.0.0.1" : "localhost";
        if (account is null)
            Change(computer, saved => saved.SetString("Server", Inn.Value.Address.Replace("127.0.0.1", host, StringComparison.Ordinal)));
        Begin(computer);
        if (IsSignedOut)
        {
            computer.Game.Close();
            return null;
        }
        RegisterGuest(account?.Address ?? Inn.Value.Address);
        if (account is not null)
            SignOut(computer);
        (done, doneByOther) = (doneByOther, done);
        SignIn(computer, server => server.SignIn(guest, AccountPlace.Password, admit: SharedComputerTests.LeaveGame));
        // His account can only be lost with the player's.
        if (account is null && !done.Keys.All(GameSaveManager.HasShownMessage))
            throw new InvalidOperationException(
                $"Computer {computers.IndexOf(computer)} lacks some of the guest's game: {TellDeeds(GameSaveManager.HasShownMessage)}"
            );
        var id = GuestPuzzles + done.Count;
        SavedGame.Solve(id);
        var what = Leave($"has a guest, who solves {id}", 50, 0, id);
        SavedGame.HandOn(computer.Game);
        SignOut(computer);
        (done, doneByOther) = (doneByOther, done);
        if (account is not null)
            SignIn(computer, static server => AccountPlace.Enter(server));
        computer.Game.AssertNoErrors();
        computer.Game.Close();
        return what;
    }

    /// <summary>The guest has an account from his own computer.</summary>
    private void RegisterGuest(string server) =>
        Task.Run(async () =>
            {
                using var home = TestServer.Connect(server, Path.Combine(root, "guest"), static _ => { });
                if ((await home.ProvidersOf(guest)).Count == 0)
                    await home.Register(guest, AccountPlace.Password, "Ben");
            })
            .Wait();

    /// <summary>A computer only loses its data if all of it is also stored elsewhere.</summary>
    private string? GetOldData(Computer computer, Course evening)
    {
        if (!computer.HasToldAll || computer.Backups.Count == 0)
            return null;
        var backup = random.Next(computer.Backups.Count);
        Replace(computer.Backups[backup], computer.Game.Folder);
        dependsOnPlace = computer.LacksOwn = true;
        return $"gets back its data of {Path.GetFileName(computer.Backups[backup])}";
    }

    /// <summary>Restored data is used before the sync program has fetched the shared folder. Then that has two versions of the computer's file.</summary>
    private string? PlayBeforeSync(Computer computer, Course evening)
    {
        if (place is not SharedFolder || isOneOpen || evening.Meanwhile is not null || GetOldData(computer, evening) is not { } what)
            return null;
        evening.BeginsBeforeSync = true;
        return $"{what}, and is used before the shared folder is there";
    }

    /// <summary>Most backups are restored soon, some after weeks.</summary>
    private string BackUp(Computer computer, Course evening)
    {
        if (computer.Backups.Count == KeptBackups)
            computer.Backups.RemoveAt(random.Next(KeptBackups));
        var backup = Directory.CreateDirectory(Path.Combine(root, $"{now:MMM dd HH.mm} {computers.IndexOf(computer)}")).FullName;
        Replace(computer.Game.Folder, backup);
        computer.Backups.Add(backup);
        return "is backed up";
    }

    /// <summary>The player moves to another computer by copying a data folder, or an old backup of one.</summary>
    private string? BecomeCopy(Computer computer, Course evening)
    {
        if (!computer.HasToldAll || computers.Find(other => other != computer && other.IsShared) is not { } other)
            return null;
        dependsOnPlace = true;
        return other.Backups.Count > 0 && random.Next(2) == 0
            ? CopyFolder(other, computer, other.Backups[random.Next(other.Backups.Count)])
            : CopyFolder(other, computer);
    }

    /// <summary>Disconnects the computer for the whole evening, or only at its beginning or end.</summary>
    private string? BeCutOff(Computer computer, Course evening)
    {
        if (!computer.IsShared || isOneOpen)
            return null;
        (evening.BeginsCutOff, evening.EndsCutOff, var what) = random.Next(3) switch
        {
            0 => (true, true, "is out of reach"),
            1 => (true, false, "is out of reach at first"),
            _ => (false, true, "is out of reach in the end"),
        };
        return what;
    }

    private static string GoBackToEarlierVersion(Computer computer, Course evening)
    {
        evening.IsOfEarlierVersion = true;
        return "goes back to an earlier version";
    }

    private static string LosePower(Computer computer, Course evening)
    {
        evening.EndsWithoutPower = true;
        return "will lose its power";
    }

    /// <summary>The earlier version supports fewer actions. When it shares the save, it uses its own old rules.</summary>
    private void PlayEarlierGame(Computer computer, Course evening)
    {
        var isAway = evening.BeginsCutOff && evening.EndsCutOff;
        if (isAway)
            Cut(true);
        earlier!.Play(
            computer.Game.Folder,
            now + computer.Clock,
            () =>
            {
                for (var deeds = random.Next(1, 5); deeds > 0; deeds--)
                {
                    var id = random.Next(2) == 0 && puzzle > 0 ? random.Next(1, puzzle + 1) : ++puzzle;
                    string? what = null;
                    if (random.Next(3) == 0)
                    {
                        earlier.BeHelped(30, ++puzzle + 10_000);
                        done[what = $"is helped in {puzzle}"] = (-30, 0, 0);
                    }
                    else if (id % 3 != 0 && !earlier.HasSolved(id))
                    {
                        earlier.Solve(id, 50);
                        done[what = $"solves {id}"] = (50, 0, id);
                    }
                    if (what is null)
                        continue;
                    earlier.Note(what);
                    Note(computer, $"{what} in the earlier game");
                }
            },
            tells: !isAway
        );
        computer.HasToldAll = !isAway;
        if (isAway)
            Cut(false);
    }

    /// <summary>The game stays open while another computer is used, whose progress is merged later.
    /// Not with two copies that write to an account for the first time in the same second, as their documents are mixed until the next exchange.</summary>
    private string? StayOpen(Computer computer, Course evening)
    {
        if (isOneOpen || evening.BeginsCutOff || evening.EndsCutOff || place is MortalAccount && computers.Exists(static one => !one.HasOwnName))
            return null;
        evening.Meanwhile = computers.Find(other => other != computer);
        return evening.Meanwhile is null ? null : "stays open for a while";
    }

    private string CopyFolder(Computer from, Computer to, string? backup = null)
    {
        Replace(backup ?? from.Game.Folder, to.Game.Folder);
        to.IsShared = from.IsShared;
        to.HasToldAll = from.HasToldAll;
        to.HasOwnName = false;
        to.LacksOwn = true;
        to.Backups.Clear();
        return $"becomes a copy of {(backup is null ? computers.IndexOf(from) : Path.GetFileName(backup))}";
    }

    private void Cut(bool off)
    {
        if (place is SharedFolder folder)
            folder.Move(off);
        else if (place is MortalAccount account && off)
            account.Stop();
        else
            ((MortalAccount)place).Start();
    }

    /// <summary>Changes the save as if another version had written it.</summary>
    private void SetVersion(Computer computer, int version) =>
        Change(computer, saved => saved.SetInt($"{saved.GetString("LocalPlayerID", SaveOwners.First)}.{SaveKeys.Version}", version));

    private void Change(Computer computer, Action<Preferences> change)
    {
        using var log = new Log(root);
        var saved = new Preferences(Path.Combine(computer.Game.Folder, "preferences.json"), log);
        change(saved);
        saved.Save();
        saved.Finish();
    }

    private static void Replace(string from, string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder))
            File.Delete(file);
        foreach (var file in Directory.EnumerateFiles(from))
        {
            try
            {
                LockedFile.Retry(() => File.Copy(file, Path.Combine(folder, Path.GetFileName(file)), true));
            }
            catch (FileNotFoundException)
            {
                // An open game has just replaced the file.
            }
        }
    }

    /// <summary>What happens during one evening.</summary>
    private sealed class Course
    {
        public bool BeginsCutOff { get; set; }

        public bool EndsCutOff { get; set; }

        public bool IsOfEarlierVersion { get; set; }

        public bool EndsWithoutPower { get; set; }

        public bool BeginsBeforeSync { get; set; }

        /// <summary>The computer that is used while this one stays open.</summary>
        public Computer? Meanwhile { get; set; }
    }
}
