/*
 * Plays the game by remote control and judges the sound that comes out. Listen lets Play lead the
 * tour's player through the kinds of puzzle in print, while a recording hands the samples and the
 * start of each sound to a Session, and the samples to an Ogg file if one is wanted. Tell reads
 * the session once Play has ended. It prints the tables and adds up the findings about tunes,
 * effects and the peak; the sum is the result, 0 if there are none.
 */
using System.Numerics;
using Gridwise.AppFrame;
using Gridwise.Engine.Testing;
using Gridwise.Rules;

namespace Gridwise.Sounds;

/// <summary>Simulates an hour of playing at a normal pace, and measures the sound that the game's mixer produces.</summary>
public static class Hour
{
    /// <summary>
    /// In seconds of recorded sound. Play checks it only between puzzles, so one that begins at
    /// 3599 is still played to its end.
    /// </summary>
    private const int Length = 3600;
    private const int SecondsAPuzzle = 170;

    /// <summary>The maximum by which a sound may be louder than the previous one, in decibels, and the maximum sample value.</summary>
    private const double HighestStep = 6;
    /// <summary>
    /// About -3 dB, as 20 * log10(0.708) = -3.0.
    /// </summary>
    private const double HighestPeak = 0.708;

    /// <summary>Runs the simulation and prints the measurements. The sound can be saved to a file for listening.</summary>
    public static int Listen(string? keepAs)
    {
        var session = new Session();
        // Disposed only after Tell has printed, so the measurements appear even if the encoder
        // then fails.
        using var file = keepAs is null ? null : new OggFile(keepAs, 2, quality: 3);
        Play(session, file);
        return Tell(session);
    }

    private static void Play(Session session, OggFile? file)
    {
        using var player = new Tour.Player(new DateTime(2027, 1, 15, 8, 0, 0));
        var driver = player.Driver;
        // Declared after the player and therefore disposed before it. Left and right samples
        // alternate, which is the order that both Session.Hear and a file with two channels rely
        // on.
        using var recording = new Recording(
            driver.World,
            pairs =>
            {
                session.Hear(pairs);
                foreach (var sample in pairs)
                    file?.Add(sample);
            },
            session.Begin
        );
        player.WaitFor(GameState.STATE.ShowingDailyPage);
        player.Press("home");
        player.Press("Stop Tutorial");
        player.WaitFor(GameState.STATE.ShowingHUB);
        foreach (var kind in Kinds.All.Where(static kind => kind.InPrint))
        {
            if (session.Seconds > Length)
                return;
            player.GoTo(kind.Type);
            driver.StepSeconds(8);
            player.Open(kind.Type);
            // The seed gives each kind its own random sequence, which is the same on the next run.
            Work(driver, new Random((int)kind.Type));
            player.Finish();
            player.Collect(null);
        }
    }

    /// <summary>Clicks and drags on the board now and then, and types suitable letters.</summary>
    private static void Work(Driver driver, Random random)
    {
        const int steps = 4;
        var (corner, size) = (new Vector2(220, 800), new Vector2(1096, 1000));
        for (var end = driver.World.Clock.UnscaledNow + SecondsAPuzzle; driver.World.Clock.UnscaledNow < end; )
        {
            // The middle of one of 16 cells, each 274 by 250. Cell (0, 0) gives (220 + 137, 800 +
            // 125) = (357, 925).
            var at = corner + size * (new Vector2(random.Next(steps), random.Next(steps)) + new Vector2(0.5f)) / steps;
            driver.Press(at);
            driver.StepSeconds(0.3 + random.NextDouble());
            driver.Type(random.Next(2) == 0 ? $"{random.Next(1, 10)}" : $"{(char)('a' + random.Next(26))}");
            driver.StepSeconds(0.3 + random.NextDouble());
            if (random.Next(3) == 0)
                driver.Drag(at, at + new Vector2(150, 0));
            driver.StepSeconds(random.NextDouble() * 2);
        }
    }

    private static int Tell(Session session)
    {
        Console.WriteLine(
            $"{session.Seconds / 60:0} minutes, {session.ShareHeard:0%} of them with sound, at {session.Loudness:0.0} dB; "
                + $"the highest peak at {20 * Math.Log10(session.Peak):0.0} dB\n"
        );
        return TellTunes(session) + TellEffects(session) + (session.Peak > HighestPeak ? 1 : 0);
    }

    /// <summary>Counts the tunes that were restarted before their end.</summary>
    private static int TellTunes(Session session)
    {
        // The starts of all tunes stay in one list, because the next start of any tune tells when
        // the current one stopped.
        var starts = session.Starts.Where(static start => IsTune(start.File)).ToList();
        var anew = 0;
        foreach (var tune in Tunes.All)
        {
            var places = starts.Where(start => start.File == tune.Name).Select(static start => $"{TimeSpan.FromSeconds(start.Place):m\\:ss}");
            Console.WriteLine($"{tune.Name} began at {string.Join(", ", places)}");
            var length = OggFile.Read(Path.Combine(AppContext.BaseDirectory, "assets", "sounds", tune.Name + ".ogg")).Length / Sound.Rate;
            // The position where this tune last stopped. Beginning with the full length keeps its
            // first start from being counted.
            var left = (double)length;
            for (var i = 0; i < starts.Count; i++)
            {
                if (starts[i].File != tune.Name)
                    continue;
                // For a tune of 120 seconds that gave way to another after 50, left is 50. A new
                // start at 0 counts, as 50 < 115; going on from 50 does not. The 5 seconds allow
                // for a stop close to the end.
                if (starts[i].Place < 1 && left < length - 5)
                    anew++;
                left = starts[i].Place + (i + 1 < starts.Count ? starts[i + 1].Second - starts[i].Second : 0);
            }
        }
        Console.WriteLine($"{anew} tunes began anew before their end\n");
        return anew;
    }

    /// <summary>Counts the effects that are much louder than the previous one. Rewards are excepted.</summary>
    private static int TellEffects(Session session)
    {
        // If several effects start together, use the reward, as it is the loudest.
        var effects = session
            .Starts.Where(static start => !IsTune(start.File))
            .GroupBy(static start => start.Piece)
            .Select(static together => together.MaxBy(static start => IsReward(start.File)))
            .Select(start => (start.File, start.Second, Loudness: session.LoudnessAt(start)))
            .ToList();
        // Pairs each effect with the one before it. The first has no predecessor, so it is missing
        // from the table and its counts.
        var steps = effects.Skip(1).Zip(effects, static (now, last) => (now.File, now.Second, now.Loudness, Up: now.Loudness - last.Loudness, last)).ToList();
        Console.WriteLine($"{"", -24}{"times", 6}{"loud", 8}{"highest step up", 17}");
        // Trimming the digits puts numbered variants of a sound in one row with the plain name.
        foreach (var effect in steps.GroupBy(static step => step.File.TrimEnd('2', '3', '4').TrimEnd()).OrderByDescending(static effect => effect.Count()))
            Console.WriteLine(
                $"{effect.Key, -24}{effect.Count(), 6}{effect.Average(static step => step.Loudness), 8:0.0}{effect.Max(static step => step.Up), 17:0.0}"
            );
        // A reward may be as loud as it likes, but it still serves as the predecessor of the next
        // effect.
        var jumps = steps.Where(static step => step.Up > HighestStep && !IsReward(step.File)).ToList();
        foreach (var jump in jumps)
            Console.WriteLine($"At {TimeSpan.FromSeconds(jump.Second):m\\:ss}, {jump.File} is {jump.Up:0.0} dB louder than {jump.last.File} before it");
        Console.WriteLine($"{jumps.Count} jumps over {HighestStep} dB but for rewards");
        return jumps.Count;
    }

    private static bool IsReward(string file) => file.Contains("Reward") || file == "PuzzleCompleteJingle";

    private static bool IsTune(string file) => Tunes.All.Any(tune => tune.Name == file);
}
