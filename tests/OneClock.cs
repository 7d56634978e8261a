using System.Diagnostics;
using System.Runtime.CompilerServices;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Tests;

/// <summary>While a game in a test waits for a response from outside, its clock runs no faster than real time,
/// and at first much slower, as the machine may be busy.</summary>
internal static class OneClock
{
    private const int Slowness = 10;

    /// <summary>How much longer than in real time a game waits in all. Some servers in tests never respond.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    [ModuleInitializer]
    internal static void Begin()
    {
        Driver.Outside = static () =>
        {
            var (requests, left) = (PendingRequests.Current, Patience);
            return frame =>
            {
                var began = Stopwatch.GetTimestamp();
                requests.Await(left > TimeSpan.Zero ? frame * Slowness : frame);
                if (Stopwatch.GetElapsedTime(began) - frame is var late && late > TimeSpan.Zero)
                    left -= late;
            };
        };
        // Many games and servers run in this process, and each waits for responses.
        ThreadPool.SetMinThreads(100, 100);
        ServerConnection.UsualPatience = TestServer.LongEnough;
    }
}
