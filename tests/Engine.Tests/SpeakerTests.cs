using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine.Tests;

[Collection("Sound device")]
public sealed class SpeakerTests
{
    [Fact]
    public void An_effect_is_heard_without_a_gap_while_others_begin()
    {
        const int length = 12_000;
        var folder = Directory.CreateTempSubdirectory("gridwise-").FullName;
        var file = Path.Combine(folder, "heard");
        // A device that writes down what it plays. Like many, it takes other portions than the mixer gives.
        (string Name, string Value)[] hints = [("SDL_AUDIO_DRIVER", "disk"), ("SDL_AUDIO_DISK_OUTPUT_FILE", file), ("SDL_AUDIO_DEVICE_SAMPLE_FRAMES", "480")];
        foreach (var (name, value) in hints) SDL_SetHintWithPriority(name, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
        using (var world = new World(new WorldOptions { DataFolder = folder, Headless = true }))
        {
            var mixer = new Mixer();
            using var speaker = new Speaker(mixer, world.Log);
            // Each sample tells its place.
            speaker.Order(() => mixer.PlayEffect(new SoundClip([.. Enumerable.Range(2, 2 * length).Select(static i => (short)(i / 2))])));
            Assert.True(SpinWait.SpinUntil(() => mixer.IsSounding, TimeSpan.FromSeconds(20)));
            while (mixer.IsSounding)
            {
                Thread.Sleep(3);
                speaker.Order(static () => { });
            }
        }
        foreach (var (name, _) in hints) SDL_ResetHint(name);

        var heard = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(file)).ToArray().Where(static (value, i) => i % 2 == 0 && value != 0).Select(static value => (int)MathF.Round(value * short.MaxValue)).ToList();
        Assert.True(heard.Count > length / 2);
        Assert.Equal(Enumerable.Range(1, heard.Count), heard);
        Directory.Delete(folder, true);
    }
}
