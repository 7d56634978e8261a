using System.Collections.Concurrent;
using SDL;
using static SDL.SDL3;

namespace Gridwise.Engine;

/// <summary>Plays what the mixer gives on the system's sound device, on a thread of its own that sleeps while all is silent.</summary>
internal sealed unsafe class Speaker : IListener
{
    /// <summary>Pairs of samples in a block, and how many blocks the device is asked to take at once: 43 ms. Each time wakes the computer, all day long, but an effect has to wait for it.</summary>
    private const int BlockLength = 512, Portion = 4;

    private const int PairBytes = 2 * sizeof(float), BlockBytes = BlockLength * PairBytes;

    /// <summary>Blocks that are sent ahead while only music plays, so that the thread can sleep longer. They are taken back when something happens.</summary>
    private const int CalmAhead = Tune.Memory / BlockLength - 1;

    private readonly Mixer mixer;
    private readonly Log log;
    private readonly int patience;
    private readonly ConcurrentQueue<Action> orders = new();
    private readonly AutoResetEvent wake = new(false);
    private readonly Thread thread;
    private volatile bool closing;
    private bool missing;

    /// <summary>How many blocks are sent ahead: what the device takes at once.</summary>
    private int blocksAhead;

    /// <summary>How many blocks were sent since the last one with more than calm music in it: that can't be taken back, and has to be heard first.</summary>
    private int calmBlocks;

    /// <param name="patience">Milliseconds of silence after which the device is let go, so that it can sleep. It is opened again for the next sound.</param>
    public Speaker(Mixer mixer, Log log, int patience = 5000)
    {
        (this.mixer, this.log, this.patience) = (mixer, log, patience);
        thread = new Thread(Run) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    private bool Works => thread.IsAlive;

    public void Order(Action work)
    {
        if (!Works) return;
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
            if (!mixer.IsSounding) wake.WaitOne();
            else if (Open() is var stream && stream is not null)
            {
                Play(stream);
                SDL_DestroyAudioStream(stream);
            }
            else
            {
                // One may be plugged in later. Until then nobody misses an effect.
                mixer.EndEffects();
                wake.WaitOne(patience);
            }
        }
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    private SDL_AudioStream* Open()
    {
        var wanted = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Mixer.Rate };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &wanted, null, 0);
        if (stream is null && !missing) log.Info($"No sound device: {SDL_GetError()}. The game plays in silence until there is one.");
        missing = stream is null;
        return stream;
    }

    /// <summary>Plays until it has been silent for a while, or the game ends.</summary>
    private void Play(SDL_AudioStream* stream)
    {
        calmBlocks = 0;
        SDL_ResumeAudioStreamDevice(stream);
        while (!closing)
        {
            CarryOrders();
            if (!mixer.IsSounding && SDL_GetAudioStreamQueued(stream) == 0)
            {
                if (!wake.WaitOne(patience)) return;
                continue;
            }
            var most = AskDevice(stream) ? CalmAhead : blocksAhead;
            // What is sent in lively times may reach a little into the next block, and its effects can't be taken back.
            if (!mixer.IsCalm && SDL_GetAudioStreamQueued(stream) >= (blocksAhead + 1) * BlockBytes) SendAnew(stream);
            else Send(stream, most);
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

    /// <summary>Something has happened while much was sent ahead: what nobody has heard yet is mixed anew.</summary>
    private void SendAnew(SDL_AudioStream* stream)
    {
        SDL_LockAudioStream(stream);
        mixer.GoBack(SDL_GetAudioStreamQueued(stream) / PairBytes);
        SDL_ClearAudioStream(stream);
        Send(stream, blocksAhead);
        SDL_UnlockAudioStream(stream);
    }

    /// <summary>Learns how much the device takes at once, which changes when the player plugs in another one.</summary>
    /// <returns>Whether what was sent can be taken back. What reaches the device at another rate can't, without a crack.</returns>
    private bool AskDevice(SDL_AudioStream* stream)
    {
        SDL_AudioSpec device;
        int portion;
        if (!SDL_GetAudioDeviceFormat(SDL_GetAudioStreamDevice(stream), &device, &portion)) (device.freq, portion) = (0, 0);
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
