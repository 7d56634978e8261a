/*
 * Describes each short effect as a recipe of instrument sounds placed at times in seconds, with a
 * loudness level. Files expands the list into the files to produce: three frequent effects get
 * four variations and the others one, each with its own Instruments. No sound is made until the
 * caller runs the Make function of an entry, and the loudness is only passed along, not applied
 * here. Phrase, Jingle, Coins and Tokens build the longer recipes; their loops drop the result of
 * Add and so rely on it to change the sound in place.
 */
namespace Gridwise.Sounds;

/// <summary>All short effects, with their composition and their loudness in decibels below full scale.</summary>
public static class Effects
{
    /// <summary>
    /// Levels are negative, so a higher number is louder: Answer + 3 is -17.5, and the variation
    /// with 0.8 raises Tick to -22.7.
    /// </summary>
    private const double Tick = -23.5;
    private const double Press = -21.5;
    private const double Answer = -20.5;
    private const double Reward = -17;

    /// <summary>The variations of effects that are played very often, in pitch and in decibels.</summary>
    private static readonly (double Tuning, double Loudness)[] takes = [(1, 0), (0.94, 0.8), (1.06, 0.2), (0.97, 0.6)];

    // All pitches are from the D major pentatonic scale, so that effects never clash with a tune.
    private const double LowA = 220;
    /// <summary>
    /// Doubling a pitch raises it by an octave and halving lowers it by one, so D * 2 (587.32) and
    /// LowA * 2 (the same as A) stay in the scale.
    /// </summary>
    private const double D = 293.66;
    private const double E = 329.63;
    private const double FSharp = 369.99;
    private const double A = 440;
    private const double B = 493.88;

    /// <summary>
    /// The position in this list goes into the number that Files passes to Instruments: the third
    /// entry gets 102, and its second variation 1102. Inserting or moving an entry changes that
    /// number for others, while adding one at the end does not. Files also picks the effects with
    /// variations by name, so a renamed "SelectWord" would be left with one.
    /// </summary>
    public static readonly (string Name, double Loudness, Func<Instruments, Sound> Make)[] All =
    [
        ("SelectLetter", Tick, on => new Sound(0.05).Add(0, on.Tick(2600)).Add(0, on.Wood(1050, 0.006), 0.25)),
        ("PuzzleKeyboard", Tick, on => new Sound(0.05).Add(0, on.Tick(1900)).Add(0.001, on.Wood(760, 0.007), 0.3)),
        ("SelectWord", Tick, on => new Sound(0.11).Add(0, on.Pencil(0.09, 1700), 0.6).Add(0, on.Tick(1500), 0.6).Add(0, on.Wood(660, 0.007), 0.3)),
        ("SelectPuzzle", Press, on => new Sound(0.1).Add(0, on.Wood(A * 2, 0.014)).Add(0, on.Tick(2400), 0.3)),
        ("ButtonForward", Press, on => new Sound(0.22).Add(0, on.Wood(D * 2, 0.016), 0.8).Add(0.065, on.Wood(A * 2, 0.02))),
        ("ButtonBack", Press, on => new Sound(0.22).Add(0, on.Wood(A * 2, 0.016), 0.8).Add(0.065, on.Wood(D * 2, 0.022))),
        ("xButton", Press, on => new Sound(0.2).Add(0, on.Paper(0.16, 3200, 1300), 1.5).Add(0.09, on.Wood(D * 2, 0.016), 0.5)),
        ("SettingsButton", Press, on => new Sound(0.24).Add(0, on.Paper(0.2, 1500, 3400), 1.6).Add(0.01, on.Wood(FSharp * 2, 0.014), 0.35)),
        ("StoreButton", Press, on => new Sound(0.3).Add(0, on.Paper(0.14, 1800, 3000), 1.2).Add(0.05, on.Coin(3100), 0.3).Add(0.11, on.Coin(3650), 0.25)),
        ("LittleScroll", Tick, on => new Sound(0.17).Add(0, on.Paper(0.16, 2000, 3600))),
        ("PopupOn", Press, on => new Sound(0.5).Add(0, on.Paper(0.22, 1300, 2800), 0.8).Add(0.06, on.Marimba(A), 0.35).Add(0.13, on.Marimba(D * 2), 0.35)),
        ("IncorrectAnswer", Answer + 3, on => new Sound(0.42).Add(0, on.Marimba(D * 2), 0.8).Add(0.12, on.Marimba(B)).Add(0.12, on.Wood(B, 0.02), 0.3)),
        ("PuzzleIncorrectWord", Press - 1, on =>
            new Sound(0.26).Add(0, on.Pencil(0.07, 1700), 1.2).Add(0.09, on.Pencil(0.1, 1400), 1.2).Add(0.09, on.Wood(LowA, 0.03), 0.5)
        ),
        ("NotEnoughVC", Press, on => new Sound(0.24).Add(0, on.Wood(LowA * 2, 0.018)).Add(0.085, on.Wood(LowA * 2, 0.02), 0.8)),
        ("HintAdd", Answer, on => new Sound(0.6).Add(0, on.Pencil(0.05), 0.4).Add(0.02, on.Kalimba(D * 2), 0.6).Add(0.09, on.Kalimba(A * 2), 0.6)),
        ("FocusBeep", Press, on => new Sound(0.32).Add(0, on.Bell(B * 4, 0.035), 0.6).Add(0.12, on.Bell(B * 4, 0.035), 0.6)),
        ("CameraShutter", Press, on =>
            new Sound(0.2)
                .Add(0, on.Tick(3400, 0.02))
                .Add(0, on.Wood(1400, 0.005), 0.5)
                .Add(0.03, on.Paper(0.06, 2600, 4200), 0.5)
                .Add(0.085, on.Tick(2200, 0.025))
                .Add(0.085, on.Wood(900, 0.008), 0.6)
        ),
        ("PuzzleFinishedPopup1", Press, on => Phrase(on, 0.9, (0, A), (0.09, D * 2), (0.18, FSharp * 2))),
        ("PuzzleFinishedPopup2", Press, on => Phrase(on, 0.9, (0, B), (0.09, E * 2), (0.18, A * 2))),
        ("PuzzleFinishedPopup3", Press, on => Phrase(on, 0.8, (0, D * 2), (0.1, A * 2))),
        ("PuzzleCompleteJingle", Reward, Jingle),
        ("CoinRewardShort", Press, on => Coins(on, 0.45, 3)),
        ("CoinRewardLong", Reward, on => Coins(on, 1.25, 14)),
        ("TokenRewardShort", Answer, on => Tokens(on, 0.65, 2)),
        ("TokenRewardLong", Reward, on => Tokens(on, 1.5, 9)),
        ("JigsawLift", Tick, on => new Sound(0.07).Add(0, on.Wood(820, 0.008)).Add(0, on.Paper(0.05, 1800, 2600), 0.3)),
        ("JigsawLay", Press, on => new Sound(0.12).Add(0, on.Wood(A, 0.02)).Add(0.004, on.Tick(1500), 0.3)),
        ("JigsawJoin", Answer, on => new Sound(0.16).Add(0, on.Wood(A * 2, 0.012)).Add(0, on.Tick(2600), 0.5).Add(0.035, on.Wood(D, 0.03), 0.9)),
    ];

    /// <summary>All files with their loudness. The second variation of "SelectLetter" is the file "SelectLetter 2".</summary>
    public static IEnumerable<(string File, double Loudness, Func<Sound> Make)> Files =>
        All.SelectMany(
            (effect, number) =>
                takes
                    .Take(effect.Name is "SelectLetter" or "PuzzleKeyboard" or "SelectWord" ? takes.Length : 1)
                    .Select(
                        (take, i) =>
                            (
                                i == 0 ? effect.Name : $"{effect.Name} {i + 1}",
                                effect.Loudness + take.Loudness,
                                (Func<Sound>)(() => effect.Make(new Instruments(100 + number + 1000 * i, take.Tuning)))
                            )
                    )
        );

    private static Sound Phrase(Instruments on, double seconds, params (double At, double Pitch)[] notes)
    {
        var sound = new Sound(seconds).Add(0, on.Paper(0.15, 1500, 2900), 0.35);
        // Each note sounds on two instruments an octave apart: D * 2 gives a kalimba at 587.32 and
        // a marimba at 293.66.
        foreach (var (at, pitch) in notes)
            sound.Add(at, on.Kalimba(pitch), 0.5).Add(at, on.Marimba(pitch / 2), 0.35);
        return sound;
    }

    private static Sound Jingle(Instruments on)
    {
        var sound = new Sound(2.4);
        (double At, double Pitch)[] run = [(0, D), (0.12, FSharp), (0.24, A), (0.36, D * 2), (0.6, B), (0.72, D * 2), (0.84, FSharp * 2)];
        foreach (var (at, pitch) in run)
            sound.Add(at, on.Marimba(pitch), 0.6).Add(at, on.Kalimba(pitch * 2), 0.2);
        // The closing chord starts 0.24 s after the last note of the run, which leaves 1.32 s of
        // the sound for it to ring.
        foreach (var pitch in new[] { D, A, FSharp * 2, A * 2 })
            sound.Add(1.08, on.Marimba(pitch), 0.45);
        return sound.Add(1.08, on.Bell(D * 8, 0.4), 0.12);
    }

    private static Sound Coins(Instruments on, double seconds, int count)
    {
        var sound = new Sound(seconds);
        for (var i = 0; i < count; i++)
        {
            // No coin starts in the last 0.3 s. The exponent below 1 makes the gaps shrink, so the
            // coins speed up: 3 coins in 0.45 s start at 0, 0.059 and 0.106.
            var at = (seconds - 0.3) * Math.Pow((double)i / count, 0.85);
            // i * 7 % 5 runs through 0, 2, 4, 1, 3, so neighbouring coins differ in pitch: 1900,
            // 2220, 2540, 2060, 2380, and then from the start again.
            sound.Add(at, on.Coin(1900 + i * 7 % 5 * 160), 0.5).Add(at, on.Wood(1250, 0.008), 0.2);
        }
        return sound;
    }

    private static Sound Tokens(Instruments on, double seconds, int count)
    {
        double[] scale = [D * 2, FSharp * 2, A * 2, B * 2, D * 4];
        var sound = new Sound(seconds);
        for (var i = 0; i < count; i++)
        {
            var at = (seconds - 0.55) * i / count;
            // Both instruments climb the five pitches together at first. As i / 5 is a whole
            // number, the kalimba is one step ahead from the sixth token on: i = 5 gives D * 2 on
            // wood and FSharp * 2 on the kalimba.
            sound.Add(at, on.Wood(scale[i % 5], 0.016), 0.6).Add(at, on.Kalimba(scale[(i + i / 5) % 5]), 0.22);
        }
        // This is the start time of the last token, with i = count - 1, so the bell sounds
        // together with it.
        return sound.Add((seconds - 0.55) * (count - 1) / count, on.Bell(A * 4, 0.14), 0.16);
    }
}
