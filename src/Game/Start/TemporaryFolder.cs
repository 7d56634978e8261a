namespace Gridwise.Start;

/// <summary>A temporary data folder, which is deleted afterwards.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("gridwise-").FullName;

    public void Dispose() => LockedFile.Retry(() => Directory.Delete(Path, true));
}
