namespace Gridwise.Engine.Tests;

public sealed class SoundTests
{
    [Fact]
    public void Effects_overlap_and_end_while_the_tune_goes_round()
    {
        var mixer = new Mixer { EffectVolume = 0.5f, MusicVolume = 0.25f };
        var block = new float[200];
        float Level(int pair) => MathF.Round(block[pair * 2], 3);

        mixer.PlayEffect(Steady(150), 1);
        mixer.PlayEffect(Steady(50), 0.5f);
        mixer.Mix(block);
        Assert.Equal((0.375f, 0.25f), (Level(10), Level(60)));
        mixer.Mix(block);
        Assert.Equal((0.25f, 0f), (Level(10), Level(60)));
        Assert.False(mixer.IsSounding);

        // A tune swells and fades within one block.
        mixer.PlayMusic(Steady(30));
        mixer.Mix(block);
        mixer.Mix(block);
        Assert.Equal((0.125f, 0.125f), (Level(0), Level(99)));
        mixer.PlayMusic(null);
        mixer.Mix(block);
        Assert.Equal((0f, false), (Level(99), mixer.IsSounding));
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
}
