using Gridwise.Game.Tests.PlayerServices;
using Gridwise.Game.Tests.Save;
using Xunit.MicrosoftTestingPlatform;
using Xunit.Runner.InProc.SystemConsole;

namespace Gridwise.Game.Tests;

internal static class Program
{
    /// <summary>Runs the tests, or is the player that one of them kills.</summary>
    public static int Main(string[] arguments) => arguments switch
    {
        [RestlessPlayer.Word, var folder, var seed] => RestlessPlayer.Play(folder, int.Parse(seed)),
        [GiftTaker.Word, var folder] => GiftTaker.Play(folder),
        [Commuter.Word, var folder, var seed] => Commuter.Play(folder, int.Parse(seed)),
        [Household.Word, var folder, var seed] => Household.Play(folder, int.Parse(seed)),
        [RandomWeeks.Word, var weeks] => RandomWeeks.Run(int.Parse(weeks), 1),
        [RandomWeeks.Word, var weeks, var first] => RandomWeeks.Run(int.Parse(weeks), int.Parse(first)),
        [RandomWeeks.Word, var weeks, var first, var earlier] => RandomWeeks.Run(int.Parse(weeks), int.Parse(first), earlier),
        _ => Test(arguments),
    };

    /// <summary>As the entry point that xunit writes, which has another name in each build.</summary>
    private static int Test(string[] arguments) => arguments.Any(static argument => argument is "--server" or "--internal-msbuild-node")
        ? TestPlatformTestFramework.RunAsync(arguments, SelfRegisteredExtensions.AddSelfRegisteredExtensions).GetAwaiter().GetResult()
        : ConsoleRunner.Run(arguments).GetAwaiter().GetResult();
}
