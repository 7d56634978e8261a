using System.Globalization;
using System.Runtime;

namespace Gridwise.Start;

/// <summary>Whatever has to be compiled in the first seconds is noted beside the saves, and another core compiles it at the next start, before it is asked for. That spares a start a third of its time.</summary>
internal sealed class StartNotes : IDisposable
{
    private const string Name = "start.profile";

    private static readonly TimeSpan FirstSeconds = TimeSpan.FromSeconds(3);

    private readonly string notes, seal;
    private int isWritten;

    /// <summary>Uses the notes of the last start, and takes new ones.</summary>
    public StartNotes(string folder)
    {
        (notes, seal) = (Path.Combine(folder, Name), Path.Combine(folder, "start.seal"));
        if (IsOneFile)
        {
            isWritten = 1;
            return;
        }
        try
        {
            // The runtime sees for itself whether they are another version's. But damaged ones can end it, at this start and at every other.
            if (File.Exists(notes) && (!File.Exists(seal) || File.ReadAllText(seal) != Seal())) File.Delete(notes);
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

    /// <summary>Of a program that is one file the runtime takes no notes. It has less to compile, too.</summary>
    private static bool IsOneFile => !File.Exists(Path.Combine(AppContext.BaseDirectory, "Gridwise.dll"));

    /// <summary>A game that is closed in its first seconds leaves notes, too.</summary>
    public void Dispose() => Write();

    private void Write()
    {
        if (Interlocked.Exchange(ref isWritten, 1) == 1) return;
        // Without another name, the first is only written.
        ProfileOptimization.StartProfile(null);
        try
        {
            if (File.Exists(notes)) File.WriteAllText(seal, Seal());
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            // The next start does without them.
        }
    }

    /// <summary>Tells damage, no more: what is made for secrets would take longer to load than the notes.</summary>
    private string Seal()
    {
        var seal = 14695981039346656037;
        foreach (var part in File.ReadAllBytes(notes)) seal = (seal ^ part) * 1099511628211;
        return seal.ToString("x16", CultureInfo.InvariantCulture);
    }
}
