using System.Collections.Concurrent;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Plays the mixer's output on the sound device, in a separate thread that sleeps during silence.</summary>
internal sealed unsafe class Speaker : IListener
{
    /// <summary>The sample pairs in a block, and the number of blocks that the device should fetch at once: 43 ms.
    /// Fewer would wake the computer more often, more would delay effects.</summary>
    private const int BlockLength = 512;
    private const int Portion = 4;

    private const int PairBytes = 2 * sizeof(float);
    private const int BlockBytes = BlockLength * PairBytes;

    /// <summary>How many blocks are sent ahead while only music is playing, so that the thread can sleep longer.
    /// They are discarded when something else starts.</summary>
    private const int CalmAhead = Tune.Memory / BlockLength - 1;

    private readonly Mixer mixer;
    private readonly Log log;
    private readonly int patience;
    private readonly ConcurrentQueue<Action> orders = new();
    private readonly AutoResetEvent wake = new(false);
    private readonly Thread thread;
    private volatile bool closing;
    private bool missing;

    /// <summary>How many blocks are normally sent ahead. The device fetches that many at once.</summary>
    private int blocksAhead;

    /// <summary>How many blocks in a row contain only steady music. Only these can be discarded; anything sent before them has to be played.</summary>
    private int calmBlocks;

    /// <param name="patience">The milliseconds of silence after which the device is closed, so that it can sleep. The next sound opens it again.</param>
    public Speaker(Mixer mixer, Log log, int patience = 5000)
    {
        (this.mixer, this.log, this.patience) = (mixer, log, patience);
        thread = new Thread(Run)
        {
            Name = "Sound",
            IsBackground = true,
            Priority = ThreadPriority.AboveNormal,
        };
        thread.Start();
    }

    private bool Works => thread.IsAlive;

    public void Order(Action work)
    {
        if (!Works)
            return;
        orders.Enqueue(work);
        wake.Set();
    }

    public void Wake() => wake.Set();

    public void Dispose()
    {
        closing = true;
        wake.Set();
        thread.Join();
        wake.Dispose();
    }

    private void Run()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, $"{Portion * BlockLength}");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            log.Info($"No sound device: {SDL_GetError()}. The game plays in silence.");
            return;
        }
        while (!closing)
        {
            CarryOrders();
            if (!mixer.IsSounding)
                wake.WaitOne();
            else if (Open() is var stream && stream is not null)
            {
                Play(stream);
                SDL_DestroyAudioStream(stream);
            }
            else
            {
                // Discard the effects and try again later, as a device may be plugged in.
                mixer.EndEffects();
                wake.WaitOne(patience);
            }
        }
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private SDL_AudioStream* Open()
    {
        var wanted = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = Mixer.Rate,
        };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wanted, null, 0);
        if (stream is null && !missing)
            log.Info($"No sound device: {SDL_GetError()}. The game plays in silence until there is one.");
        missing = stream is null;
        return stream;
    }

    /// <summary>Plays until the game ends, or there was silence for some time.</summary>
    private void Play(SDL_AudioStream* stream)
    {
        calmBlocks = 0;
        SDL_ResumeAudioStreamDevice(stream);
        while (!closing)
        {
            CarryOrders();
            if (!mixer.IsSounding && SDL_GetAudioStreamQueued(stream) == 0)
            {
                if (!wake.WaitOne(patience))
                    return;
                continue;
            }
            var most = AskDevice(stream) ? CalmAhead : blocksAhead;
            // One extra block is tolerated: normal sending may exceed the limit by a part of one, and effects that were already sent can't be discarded.
            if (!mixer.IsCalm && SDL_GetAudioStreamQueued(stream) >= (blocksAhead + 1) * BlockBytes)
                SendAnew(stream);
            else
                Send(stream, most);
            var ahead = Ahead(most);
            wake.WaitOne((ahead - Math.Max(2, ahead / 4)) * BlockLength * 1000 / Mixer.Rate);
        }
    }

    private int Ahead(int most) => mixer.IsCalm && calmBlocks > blocksAhead ? most : blocksAhead;

    private void Send(SDL_AudioStream* stream, int most)
    {
        var block = stackalloc float[BlockLength * 2];
        while (mixer.IsSounding && SDL_GetAudioStreamQueued(stream) < Ahead(most) * BlockBytes)
        {
            calmBlocks = mixer.IsCalm ? calmBlocks + 1 : 0;
            mixer.Mix(new Span<float>(block, BlockLength * 2));
            SDL_PutAudioStreamData(stream, (nint)block, BlockBytes);
        }
    }

    /// <summary>Replaces the music that was sent ahead but not played yet, because something has changed.</summary>
    private void SendAnew(SDL_AudioStream* stream)
    {
        SDL_LockAudioStream(stream);
        mixer.GoBack(SDL_GetAudioStreamQueued(stream) / PairBytes);
        SDL_ClearAudioStream(stream);
        Send(stream, blocksAhead);
        SDL_UnlockAudioStream(stream);
    }

    /// <summary>Finds out how much the device fetches at once. That changes when the player plugs in another device.</summary>
    /// <returns>Whether blocks can be discarded. If the device has another sample rate, that would be heard as a click.</returns>
    private bool AskDevice(SDL_AudioStream* stream)
    {
        SDL_AudioSpec device;
        int portion;
        if (!SDL_GetAudioDeviceFormat(SDL_GetAudioStreamDevice(stream), &device, &portion))
            (device.freq, portion) = (0, 0);
        blocksAhead = Math.Max(Portion, (int)Math.Ceiling((double)portion * Mixer.Rate / Math.Max(device.freq, 1) / BlockLength));
        return device.freq == Mixer.Rate;
    }

    private void CarryOrders()
    {
        while (orders.TryDequeue(out var order))
        {
            try
            {
                order();
            }
            catch (Exception exception)
            {
                log.Error("sound", exception);
            }
        }
    }
}
