namespace Gridwise.Start;

/// <summary>A second start rings here, and the game that is open answers: it comes to the front and takes the address that the other was started with.</summary>
internal sealed class Doorbell : IDisposable
{
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(200);

    private readonly PeriodicTimer timer = new(Pause);

    /// <param name="answer">Is called on another thread.</param>
    public Doorbell(string folder, Action<string> answer) => _ = Task.Run(() => Listen(Note(folder), answer));

    public void Dispose() => timer.Dispose();

    /// <summary>Rings with an address, or with none.</summary>
    public static void Ring(string folder, string address)
    {
        var note = Note(folder);
        File.WriteAllText(note + ".new", address);
        File.Move(note + ".new", note, true);
    }

    public static bool IsAnswered(string folder) => !File.Exists(Note(folder));

    public static void GiveUp(string folder) => File.Delete(Note(folder));

    /// <summary>Whoever uses the same folder from another computer can't be sent to a window here.</summary>
    private static string Note(string folder) => Path.Combine(folder, $"ring-{Environment.MachineName}");

    private async Task Listen(string note, Action<string> answer)
    {
        while (await timer.WaitForNextTickAsync())
        {
            try
            {
                if (!File.Exists(note)) continue;
                var address = File.ReadAllText(note);
                File.Delete(note);
                answer(address);
            }
            catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
            {
                // It rings until it is answered.
            }
        }
    }
}
