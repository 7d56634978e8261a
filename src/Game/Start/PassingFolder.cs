namespace Gridwise.Start;

/// <summary>A folder for a game that nobody goes on with.</summary>
internal sealed class PassingFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("gridwise-").FullName;

    public void Dispose() => Directory.Delete(Path, true);
}
