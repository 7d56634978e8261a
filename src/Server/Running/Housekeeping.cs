using Gridwise.Platform;
using Gridwise.Server.Data;
using Microsoft.EntityFrameworkCore;

namespace Gridwise.Server.Running;

/// <summary>Deletes old data once a day.</summary>
internal sealed class Housekeeping(IServiceProvider services, Spool spool, TimeProvider time, ILogger<Housekeeping> log) : BackgroundService
{
    /// <summary>The time without any request after which a computer's own account is deleted. The save is still on that computer.</summary>
    public static readonly TimeSpan InactiveAccountLifetime = TimeSpan.FromDays(400);

    private static readonly TimeSpan Day = TimeSpan.FromDays(1);

    protected override async Task ExecuteAsync(CancellationToken stoppingToken)
    {
        while (!stoppingToken.IsCancellationRequested)
        {
            try
            {
                await CleanUp(stoppingToken);
            }
            catch (Exception exception) when (exception is not OperationCanceledException)
            {
                log.LogWarning("What is old can't be cleared away now: {Problem}", exception.Message);
            }
            await Task.Delay(Day, time, stoppingToken);
        }
    }

    private async Task CleanUp(CancellationToken end)
    {
        spool.CleanUp(Day);
        await using var scope = services.CreateAsyncScope();
        var magazine = scope.ServiceProvider.GetRequiredService<Magazine>();
        var now = time.GetUtcNow().UtcDateTime;
        var (lastSeen, yesterday) = (now - InactiveAccountLifetime, now - Day);
        await magazine.Players.Where(player => player.Provider == Account.Device && player.Seen < lastSeen).ExecuteDeleteAsync(end);
        var forgotten = now.AddMonths(-Measurement.Months);
        await magazine.Measurements.Where(one => one.Received < forgotten).ExecuteDeleteAsync(end);
        await magazine.Mails.Where(mail => mail.Sent < yesterday).ExecuteDeleteAsync(end);
        await magazine.RevokedSessions.Where(session => session.Ended < lastSeen).ExecuteDeleteAsync(end);
        await magazine.SignInPlaces.Where(step => step.Last < lastSeen.Ticks).ExecuteDeleteAsync(end);
        await magazine.VersionGaps.Where(gap => gap.Before < lastSeen.Ticks).ExecuteDeleteAsync(end);
        await magazine.Files.Where(file => !magazine.Issues.Any(issue => issue.Hash == file.Hash)).ExecuteDeleteAsync(end);
    }
}
