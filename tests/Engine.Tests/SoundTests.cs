using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class SoundTests
{
    private static readonly string sounds = Path.Combine(AppContext.BaseDirectory, "assets", "sounds");

    [Fact]
    public void Effects_overlap_and_end()
    {
        var mixer = new Mixer { EffectVolume = 0.5f };
        var block = new float[200];
        float Level(int pair) => MathF.Round(block[pair * 2], 3);

        mixer.PlayEffect(Steady(150));
        mixer.PlayEffect(Steady(50));
        mixer.Mix(block);
        Assert.Equal((0.5f, 0.25f), (Level(10), Level(60)));
        mixer.Mix(block);
        Assert.Equal((0.25f, 0f), (Level(10), Level(60)));
        Assert.False(mixer.IsSounding);

        for (var i = 0; i < 20; i++)
            mixer.PlayEffect(Steady(100));
        mixer.Mix(block);
        Assert.InRange(Level(50), 0.5f, 0.708f);
    }

    [Fact]
    public void Tunes_fade_over_and_go_on_where_they_were_left()
    {
        var mixer = new Mixer();
        var (page, puzzle) = (Read("Tropical catchy short"), Read("Hopeful Ambient"));
        mixer.PlayMusic(page);
        Mix(mixer, 3);
        mixer.PlayMusic(puzzle);
        Mix(mixer, 0.5);
        Assert.Equal((0.5, 0.33), (Math.Round(page.Level.Level, 2), Math.Round(puzzle.Level.Level, 2)));
        Mix(mixer, 4.5);
        Assert.Equal((4, 5), (Math.Round(page.Place, 1), Math.Round(puzzle.Place, 1)));

        mixer.Away = true;
        Mix(mixer, 1.1);
        Assert.False(mixer.IsSounding);
        Assert.Equal(0, Mix(mixer, 5));
        mixer.Away = false;
        mixer.PlayMusic(page);
        Assert.True(Mix(mixer, 5) > 0);
        Assert.Equal(9, Math.Round(page.Place, 1));
    }

    [Fact]
    public void A_tune_that_is_taken_back_plays_the_same_again()
    {
        var (tune, twin) = (Read("PuzzleCompleteJingle"), Read("PuzzleCompleteJingle"));
        float[] Next(Tune heard)
        {
            var block = new float[2 * (Tune.Memory - 100)];
            heard.AddTo(block, 1, 1);
            return block;
        }
        // Run several times, across many boundaries between decoded blocks.
        for (var turn = 0; turn < 40; turn++)
        {
            var first = Next(tune);
            tune.GoBack(first.Length / 2);
            Assert.Equal(Next(twin), first);
            Assert.Equal(first, Next(tune));
            Assert.Equal((twin.Place, twin.Left), (tune.Place, tune.Left));
        }
    }

    [Fact]
    public void What_lies_on_tape_comes_back_as_it_was()
    {
        var random = new Random(1);
        foreach (var (length, channels, height) in new[] { (1, 1, 9), (2, 2, 9), (97, 1, 3), (2 * 48000, 2, short.MaxValue), (1000, 2, 0) })
        {
            var samples = Enumerable.Range(0, length).Select(_ => (short)random.Next(-height - 1, height + 1)).ToArray();
            var back = new short[length];
            SoundCompression.Unpack(SoundCompression.Pack(samples, channels), back, channels);
            Assert.Equal(samples, back);
        }
    }

    [Fact]
    public void The_music_sinks_below_an_effect_that_is_to_be_heard_alone()
    {
        var mixer = new Mixer();
        mixer.PlayMusic(Read("Tropical catchy short"));
        Mix(mixer, 10);
        var before = Mix(mixer, 4);
        mixer.PlayEffect(new SoundClip(new short[2 * 5 * Mixer.Rate]), alone: true);
        Mix(mixer, 0.5);
        Assert.InRange(Mix(mixer, 4) / before, 0.15, 0.4);
        Mix(mixer, 3);
        Assert.InRange(Mix(mixer, 4) / before, 0.6, 1.7);
    }

    [Fact]
    public void A_tune_rests_after_two_rounds()
    {
        using var driver = new Driver(new DriverOptions { AssetFolder = Directory.CreateTempSubdirectory("gridwise-").FullName });
        var folder = Directory.CreateDirectory(Path.Combine(driver.World.Options.AssetFolder, "sounds")).FullName;
        File.Copy(Path.Combine(sounds, "PuzzleCompleteJingle.ogg"), Path.Combine(folder, "Tune.ogg"));
        var loudest = 0f;
        using var recording = new Recording(driver.World, block =>
        {
            foreach (var sample in block)
                loudest = Math.Max(loudest, sample);
        });
        driver.World.Sound.PlayMusic("Tune");
        driver.StepUntil(() => loudest > 0);
        Assert.Equal("#.........#", string.Concat(Enumerable.Range(0, 11).Select(_ => IsHeard() ? '#' : '.')));

        // When the volume is turned up, the music starts at once.
        driver.StepSeconds(20);
        Assert.False(IsHeard());
        driver.World.Sound.MusicVolume = 0.8f;
        driver.StepSeconds(1);
        Assert.True(IsHeard());
        Directory.Delete(driver.World.Options.AssetFolder, true);

        bool IsHeard()
        {
            loudest = 0;
            driver.StepSeconds(9);
            return loudest > 0;
        }
    }

    [Fact]
    public void Two_takes_of_a_tune_play_by_turns()
    {
        using var driver = new Driver(new DriverOptions { AssetFolder = Directory.CreateTempSubdirectory("gridwise-").FullName });
        var folder = Directory.CreateDirectory(Path.Combine(driver.World.Options.AssetFolder, "sounds")).FullName;
        foreach (var take in new[] { "Tune", "Tune 2" })
            File.Copy(Path.Combine(sounds, "PuzzleCompleteJingle.ogg"), Path.Combine(folder, take + ".ogg"));
        var begun = new List<(string Take, double At)>();
        using var recording = new Recording(driver.World, static _ => { }, (take, _) => begun.Add((take, driver.World.Clock.UnscaledNow)));
        driver.World.Sound.PlayMusic("Tune");
        driver.StepSeconds(220);
        Assert.All(begun.Zip(begun.Skip(1)), static pair => Assert.NotEqual(pair.First.Take, pair.Second.Take));
        // The tunes play one after the other, followed by a long pause.
        Assert.Equal(2, begun.Zip(begun.Skip(1)).Count(static pair => pair.Second.At - pair.First.At > 60));
        Assert.InRange(begun.Count, 4, 6);
        Directory.Delete(driver.World.Options.AssetFolder, true);
    }

    [Fact]
    public void A_long_stroke_neither_hums_nor_repeats_itself()
    {
        using var driver = new Driver();
        var ticks = new List<string>();
        using var recording = new Recording(driver.World, static _ => { }, (file, _) => ticks.Add(file));
        for (var frame = 0; frame < 600; frame++)
        {
            driver.World.Sound.Play("SelectLetter");
            driver.Step();
        }
        Assert.InRange(ticks.Count, 150, 222);
        Assert.Equal(4, ticks.Distinct().Count());
        Assert.DoesNotContain(ticks.Zip(ticks.Skip(1)), static pair => pair.First == pair.Second);
    }

    [Fact]
    public void One_channel_at_another_rate_becomes_a_pair_at_the_mixers()
    {
        var pairs = SoundClip.ToPairs([0, 1, 0, -1], 1, Mixer.Rate / 2);
        Assert.Equal(16, pairs.Length);
        Assert.Equal([0, 16383, 32767, 16383, 0, -16383, -32767, -32767], pairs.Where((_, i) => i % 2 == 0).Select(sample => (int)sample));
        Assert.Equal(pairs[2], pairs[3]);
    }

    private static SoundClip Steady(int pairs) => new([.. Enumerable.Repeat((short)16384, pairs * 2)]);

    private static Tune Read(string name) => new(name, File.ReadAllBytes(Path.Combine(sounds, name + ".ogg")));

    /// <summary>Mixes this many seconds, and returns the average loudness.</summary>
    private static double Mix(Mixer mixer, double seconds)
    {
        var block = new float[Mixer.Rate / 100 * 2];
        var power = 0.0;
        var blocks = (int)Math.Round(seconds * 100);
        for (var i = 0; i < blocks; i++)
        {
            mixer.Mix(block);
            foreach (var sample in block)
                power += sample * sample;
        }
        return Math.Sqrt(power / blocks / block.Length);
    }
}
