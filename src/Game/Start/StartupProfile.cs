using System.Globalization;
using System.Runtime;

namespace Gridwise.Start;

/// <summary>Records which methods are compiled in the first seconds, so that the next start can compile them in advance on another core.
/// That makes a start a third faster.</summary>
internal sealed class StartupProfile : IDisposable
{
    private const string Name = "start.profile";

    private static readonly TimeSpan FirstSeconds = TimeSpan.FromSeconds(3);

    private readonly string notes;
    private readonly string seal;
    private int isWritten;

    /// <summary>Uses the profile of the last start, and records a new one.</summary>
    public StartupProfile(string folder)
    {
        (notes, seal) = (Path.Combine(folder, Name), Path.Combine(folder, "start.seal"));
        if (IsOneFile)
        {
            isWritten = 1;
            return;
        }
        try
        {
            // The runtime ignores profiles of another version. But a damaged one can crash it at every start, so check that here.
            if (File.Exists(notes) && (!File.Exists(seal) || File.ReadAllText(seal) != Seal()))
                File.Delete(notes);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            isWritten = 1;
            return;
        }
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile(Name);
        Task.Delay(FirstSeconds).ContinueWith(_ => Write(), TaskScheduler.Default);
    }

    /// <summary>Whether the program is a single file. The runtime doesn't support profiles for those, which also have less to compile.</summary>
    private static bool IsOneFile => !File.Exists(Path.Combine(AppContext.BaseDirectory, "Gridwise.dll"));

    /// <summary>Saves the profile, too, if the game is closed in its first seconds.</summary>
    public void Dispose() => Write();

    private void Write()
    {
        if (Interlocked.Exchange(ref isWritten, 1) == 1)
            return;
        // Without a new name, the runtime only saves the current profile.
        ProfileOptimization.StartProfile(null);
        try
        {
            if (File.Exists(notes))
                File.WriteAllText(seal, Seal());
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // The next start works without a profile.
        }
    }

    /// <summary>A simple checksum that detects damage. Loading a cryptographic hash would take longer than reading the profile.</summary>
    private string Seal()
    {
        var seal = 14695981039346656037;
        foreach (var part in File.ReadAllBytes(notes))
            seal = (seal ^ part) * 1099511628211;
        return seal.ToString("x16", CultureInfo.InvariantCulture);
    }
}
