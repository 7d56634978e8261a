using System.Runtime.CompilerServices;
using Gridwise.Engine.Testing;
using Gridwise.Platform;
using Gridwise.Platform.Server;
using Gridwise.Server.Tests.Stage;

namespace Gridwise.Tests;

/// <summary>While a test's game waits for an answer from outside, its time runs no faster than ours.</summary>
internal static class OneClock
{
    [ModuleInitializer]
    internal static void Begin()
    {
        Driver.Outside = static () => OpenQuestions.Here.Await;
        // Many games and servers share this process, and each waits for answers of its own.
        ThreadPool.SetMinThreads(100, 100);
        ServerConnection.UsualPatience = TestServer.LongEnough;
    }
}
