using System.Runtime.CompilerServices;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Tests;

/// <summary>While a game in a test waits for a response from outside, its clock runs no faster than real time.</summary>
internal static class OneClock
{
    [ModuleInitializer]
    internal static void Begin()
    {
        Driver.Outside = static () => PendingRequests.Current.Await;
        // Many games and servers run in this process, and each waits for responses.
        ThreadPool.SetMinThreads(100, 100);
        ServerConnection.UsualPatience = TestServer.LongEnough;
    }
}
