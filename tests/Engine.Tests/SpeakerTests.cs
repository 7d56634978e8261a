using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine.Tests;

[Collection("Sound device")]
public sealed class SpeakerTests
{
    [Fact]
    public void The_device_is_let_go_in_silence_and_opened_for_the_next_sound()
    {
        var folder = Directory.CreateTempSubdirectory("gridwise-").FullName;
        var file = Path.Combine(folder, "heard");
        (string Name, string Value)[] hints = [("SDL_AUDIO_DRIVER", "disk"), ("SDL_AUDIO_DISK_OUTPUT_FILE", file)];
        foreach (var (name, value) in hints)
            SDL_SetHintWithPriority(name, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
        using (var world = new World(new WorldOptions { DataFolder = folder, Headless = true }))
        {
            var mixer = new Mixer();
            using var speaker = new Speaker(mixer, world.Log, patience: 400);
            for (var turn = 0; turn < 2; turn++)
            {
                Assert.False(File.Exists(file));
                speaker.Order(() => mixer.PlayEffect(new SoundClip([.. Enumerable.Repeat((short)1000, 4800)])));
                Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadAllBytes(file).Any(static value => value != 0), TimeSpan.FromSeconds(20)));
                // While the device is open, it keeps writing, even if that is only silence.
                Assert.True(
                    SpinWait.SpinUntil(
                        () =>
                        {
                            var before = new FileInfo(file).Length;
                            Thread.Sleep(200);
                            return new FileInfo(file).Length == before;
                        },
                        TimeSpan.FromSeconds(20)
                    ),
                    "The device stays open."
                );
                File.Delete(file);
            }
        }
        foreach (var (name, _) in hints)
            SDL_ResetHint(name);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Effects_are_heard_to_their_ends_however_soon_others_follow()
    {
        const short loudness = short.MaxValue / 10;
        const int length = 2400;
        int[] pauses = [30, 300, 35, 300, 5, 5, 300, 30, 300, 35, 300];
        var folder = Directory.CreateTempSubdirectory("gridwise-").FullName;
        var file = Path.Combine(folder, "heard");
        // Use a device that writes its output to a file. Like many devices, it requests blocks of another size than the mixer provides.
        (string Name, string Value)[] hints = [("SDL_AUDIO_DRIVER", "disk"), ("SDL_AUDIO_DISK_OUTPUT_FILE", file), ("SDL_AUDIO_DEVICE_SAMPLE_FRAMES", "480")];
        foreach (var (name, value) in hints)
            SDL_SetHintWithPriority(name, value, SDL_HintPriority.SDL_HINT_OVERRIDE);
        using (var world = new World(new WorldOptions { DataFolder = folder, Headless = true }))
        {
            // Make the music so soft that it can be distinguished from the effects.
            var mixer = new Mixer { MusicVolume = 0.001f };
            var music = new Tune("music", File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "assets", "sounds", "Hopeful Ambient.ogg")));
            using var speaker = new Speaker(mixer, world.Log);
            speaker.Order(() => mixer.PlayMusic(music));
            Assert.True(SpinWait.SpinUntil(() => mixer.IsCalm, TimeSpan.FromSeconds(20)));
            // By then, much is already buffered.
            Thread.Sleep(300);
            foreach (var pause in pauses)
            {
                speaker.Order(() => mixer.PlayEffect(new SoundClip([.. Enumerable.Repeat(loudness, 2 * length)])));
                Thread.Sleep(pause);
            }
            // On a busy computer, the last effect takes longer.
            SpinWait.SpinUntil(() => Heard() >= pauses.Length * length, TimeSpan.FromSeconds(20));
        }
        foreach (var (name, _) in hints)
            SDL_ResetHint(name);

        Assert.Equal(pauses.Length * length, Heard());
        Directory.Delete(folder, true);

        double Heard()
        {
            var written = File.ReadAllBytes(file);
            return MemoryMarshal
                    .Cast<byte, float>(written.AsSpan(..(written.Length / 8 * 8)))
                    .ToArray()
                    .Sum(static value => Math.Round(value * short.MaxValue / loudness)) / 2;
        }
    }
}
