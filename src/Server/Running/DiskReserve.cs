namespace Gridwise.Server.Running;

/// <summary>Keeps the last part of the disk free for the saves of existing players. When that is reached, nothing else is accepted.</summary>
internal sealed class DiskReserve(ServerSettings settings, TimeProvider time, ProblemLog news)
{
    private static readonly TimeSpan CheckInterval = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan ReportInterval = TimeSpan.FromHours(1);

    private readonly Lock turn = new();
    private DateTimeOffset looked;

    public bool IsReached
    {
        get
        {
            var now = time.GetUtcNow();
            lock (turn)
            {
                if (now - looked < CheckInterval && now >= looked)
                    return field;
                looked = now;
                field = new DriveInfo(Path.GetFullPath(settings.Folder)).AvailableFreeSpace <= settings.Reserve * (1L << 20);
            }
            if (field)
                news.Warn(
                    nameof(DiskReserve),
                    ReportInterval,
                    $"Less than {settings.Reserve} MB of the disk are free. "
                        + "Saves still go in; new players, letters and begun issues have to wait until you make room."
                );
            return field;
        }
    }
}
