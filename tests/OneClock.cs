using System.Runtime.CompilerServices;
using Gridwise.Engine.Testing;
using Gridwise.Platform;

namespace Gridwise.Tests;

/// <summary>While a test's game waits for an answer from outside, its time runs no faster than ours.</summary>
internal static class OneClock
{
    [ModuleInitializer]
    internal static void Begin() => Driver.Outside = static () => OpenQuestions.OfTest.Await;
}
