/*
 * Renders a looping stereo tune of 64 bars from note text. Strolling takes the stretches in order,
 * reads their melodies and chords, gets samples from the instruments it is given and mixes them
 * into one Sound, while its local function Play sets the guitar's rhythm. Times are counted in
 * quavers until At turns them into seconds. At and Soft draw from one seeded random generator, so
 * the order of their calls is part of the result.
 */
namespace Gridwise.Sounds;

/// <summary>The second tune for games: a guitar, joined by other instruments for some time.</summary>
public static partial class Tunes
{
    private enum Way
    {
        Picked,
        Strummed,
        Still,
    }

    /// <summary>Eight bars: the guitar's style, its chords from the lowest string up, and the melodies above.</summary>
    private sealed record Stretch(Way Way, string Chords, string Marimba = "", string Kalimba = "", double Pad = 0);

    /// <summary>
    /// Each entry needs eight chords, one per bar, as the next stretch starts eight bars later
    /// whatever the text holds. Each chord needs four tones, as the indices in picking go up to 3.
    /// </summary>
    private static readonly Stretch[] stretches =
    [
        new(
            Way.Picked,
            "D3 A3 D4 F#4 | F#2 C#4 E4 A4 | G2 D4 F#4 B4 | A2 E3 D4 E4 | D3 A3 C#4 F#4 | B2 F#3 D4 F#4 | G2 B3 D4 G4 | A2 E3 C#4 E4",
            Kalimba: "r/4 A5/4 | r/8 | r/6 F#5/2 | E5/8 | r/4 F#5/2 A5/2 | r/8 | r/4 D5/4 | r/2 E5/2 C#5/4 |"
        ),
        new(
            Way.Picked,
            "D3 A3 D4 F#4 | F#2 C#4 E4 A4 | G2 D4 G4 B4 | D3 A3 D4 F#4 | E3 B3 E4 G4 | B2 F#3 B3 D4 | G2 D4 G4 B4 | A2 E3 C#4 E4",
            Marimba: "r/2 A4/1 D5/1 F#5/4 | E5/3 C#5/1 A4/4 | B4/2 D5/2 G5/3 F#5/1 | F#5/2 D5/6 | r/2 G5/2 E5/2 B4/2 | D5/3 C#5/1 B4/4 | r/1 B4/1 D5/2 E5/2 D5/2 | C#5/4 E5/4 |"
        ),
        new(
            Way.Picked,
            "G2 D3 B3 D4 | A2 E3 C#4 E4 | F#2 C#4 F#4 A4 | B2 F#3 D4 F#4 | G2 D3 B3 G4 | D3 A3 F#4 A4 | E3 B3 E4 G4 | A2 E3 D4 E4",
            Marimba: "B4/3 D5/1 G5/4 | E5/3 C#5/1 A4/4 | r/8 | r/4 D5/2 F#5/2 | G5/2 B5/2 A5/2 G5/2 | F#5/5 E5/1 D5/2 | r/8 | r/8 |",
            Kalimba: "r/8 | r/8 | A5/3 E5/1 F#5/2 C#5/2 | D5/8 | r/8 | r/8 | B5/3 A5/1 G5/2 E5/2 | A5/3 E5/5 |",
            Pad: 0.6
        ),
        new(
            Way.Still,
            "B2 F#3 D4 F#4 | G2 D3 B3 F#4 | D3 A3 F#4 A4 | A2 E3 B3 C#4 | E3 B3 G4 B4 | F#2 C#4 E4 A4 | G2 D3 B3 D4 | A2 E3 A3 D4",
            Marimba: "F#4/4 B4/4 | D5/6 B4/2 | A4/4 F#4/4 | E4/6 r/2 | G4/4 B4/4 | C#5/4 A4/4 | B4/3 A4/1 G4/4 | A4/8 |",
            Pad: 1
        ),
        new(
            Way.Strummed,
            "G2 D4 G4 B4 | D3 A3 F#4 A4 | E3 B3 E4 G4 | B2 F#3 D4 F#4 | G2 D4 G4 B4 | D3 A3 D4 F#4 | A2 E3 C#4 E4 | A2 E3 C#4 G4",
            Kalimba: "r/1 D5/2 G5/2 B5/2 A5/1 | A5/3 F#5/5 | r/1 B4/2 E5/2 G5/2 F#5/1 | F#5/3 D5/5 | r/1 G5/2 B5/2 D6/2 B5/1 | A5/3 F#5/3 D5/2 | E5/2 C#5/2 E5/2 A5/2 | G5/1 F#5/1 E5/6 |"
        ),
        new(
            Way.Strummed,
            "D3 A3 F#4 A4 | G2 D4 G4 B4 | B2 F#3 D4 F#4 | A2 E3 C#4 E4 | D3 A3 D4 F#4 | G2 D4 G4 B4 | E3 B3 E4 G4 | A2 E3 C#4 E4",
            Marimba: "F#5/3 E5/1 D5/2 A4/2 | B4/6 r/2 | D5/3 C#5/1 B4/2 F#4/2 | E4/2 A4/2 C#5/4 | r/2 D5/2 F#5/2 A5/2 | B5/4 G5/2 D5/2 | E5/3 F#5/1 G5/2 E5/2 | C#5/3 B4/1 A4/4 |",
            Pad: 0.5
        ),
        new(
            Way.Still,
            "G2 D3 A3 B3 | F#2 D3 A3 D4 | E3 G3 B3 D4 | B2 F#3 A3 D4 | G2 D3 B3 E4 | D3 A3 E4 F#4 | E3 B3 D4 G4 | A2 E3 B3 D4",
            Kalimba: "r/2 B5/6 | r/2 A5/4 F#5/2 | G5/8 | r/2 D5/2 F#5/4 | r/4 E5/2 G5/2 | F#5/8 | r/2 G5/2 B5/4 | A5/4 E5/4 |",
            Pad: 1
        ),
        new(
            Way.Picked,
            "B2 F#3 D4 F#4 | A2 E3 C#4 E4 | G2 D3 B3 D4 | D3 A3 D4 F#4 | G2 D4 G4 B4 | F#2 C#4 F#4 A4 | E3 B3 E4 G4 | A2 E3 D4 G4",
            Marimba: "r/1 B4/1 D5/1 F#5/3 D5/2 | C#5/2 E5/2 A4/4 | r/1 G4/1 B4/1 D5/3 B4/2 | A4/6 F#4/2 | G4/2 B4/2 D5/2 G5/2 | F#5/3 C#5/1 A4/4 | B4/2 E5/2 D5/2 B4/2 | A4/8 |",
            Kalimba: "r/8 | r/4 A5/4 | r/8 | r/2 F#5/2 A5/4 | r/8 | r/4 C#6/2 A5/2 | r/8 | r/4 E5/4 |"
        ),
    ];

    /// <summary>The string that is plucked at each quaver, alternating between two bars.</summary>
    private static readonly int[][] picking =
    [
        [0, 2, 1, 3, 2, 1, 3, 2],
        [0, 1, 2, 3, 1, 2, 3, 1],
    ];

    private static Sound Strolling(Instruments on)
    {
        // At 76 crotchets per minute, a quaver takes 0.395 s and a bar of eight 3.16 s, so the 64
        // bars last about 202 s.
        const double quaver = 60 / 76.0 / 2;
        const double bar = Score.Bar * quaver;
        const int bars = 8;
        var tune = new Sound(stretches.Length * bars * bar, channels: 2, loops: true);
        // The fixed seed makes the tune come out the same each time. An added note shifts the
        // random numbers of the notes after it.
        var touch = new Random(5);
        // Play the second of two quavers slightly late, as a person would.
        double At(double time) => (time + (time % 2 == 1 ? 0.06 : 0)) * quaver + touch.NextDouble() * 0.012;
        // Varies the volume by up to 15% either way: 0.2 becomes 0.17 to 0.23.
        double Soft(double volume) => volume * (0.85 + touch.NextDouble() * 0.3);

        for (var number = 0; number < stretches.Length; number++)
        {
            // The beginning is in quavers: stretch 1 starts at 1 * 8 * 8 = 64, after about 25.3 s.
            var (stretch, begin) = (stretches[number], number * bars * Score.Bar);
            foreach (var note in Score.Read(stretch.Marimba))
                tune.Add(At(begin + note.Start), on.Marimba(note.Pitch), Soft(0.2), -0.2);
            foreach (var note in Score.Read(stretch.Kalimba))
                tune.Add(At(begin + note.Start), on.Kalimba(note.Pitch), Soft(0.13), 0.3);
            var chords = stretch.Chords.Split(" | ");
            for (var i = 0; i < chords.Length; i++)
            {
                var (tones, time) = (Score.Chord(chords[i]), begin + i * Score.Bar);
                tune.Add(At(time), on.Bass(tones[0], bar * 0.9), Soft(0.15));
                Play(stretch.Way, tones, time, i);
                // The pad leaves the lowest tone to the bass and spreads the others from -0.5 over
                // 0 to 0.5. It starts 0.9 s before its bar; in the first bar that time is
                // negative, and Sound.Add wraps it to the end of the loop. It bypasses At, so it
                // has no swing and uses up no random numbers.
                for (var n = 1; n < tones.Length && stretch.Pad > 0; n++)
                    tune.Add(time * quaver - 0.9, on.Pad(tones[n], bar, 1.8), 0.035 * stretch.Pad, n * 0.5 - 1);
            }
        }
        Room.AddTo(tune, 0.16, 1.9);
        return tune;

        // The number is the bar's index within its stretch, not that of the stretch.
        void Play(Way way, double[] tones, int time, int number)
        {
            if (way == Way.Still)
            {
                // The upper three tones follow the bass on quavers 2, 4 and 6.
                for (var n = 1; n < tones.Length; n++)
                    tune.Add(At(time + n * 2), on.Pluck(tones[n], 5 * quaver), Soft(0.09), 0.15);
                return;
            }
            if (way == Way.Picked)
            {
                // Even bars use the first row of picking, odd bars the second. With D3 A3 D4 F#4,
                // the first row begins D3 D4 A3 F#4. Quavers 0 and 4 are accented.
                for (var n = 0; n < Score.Bar; n++)
                    tune.Add(At(time + n), on.Pluck(tones[picking[number % 2][n]], 3 * quaver), Soft(n % 4 == 0 ? 0.13 : 0.1), 0.15);
                return;
            }
            // Of these beats, 3 is odd and gets the delay from At. The strings are 16 ms apart and
            // the random shift stays below 12 ms, so they keep their order from low to high.
            foreach (var (beat, volume) in new[] { (0, 0.08), (3, 0.06), (4, 0.07), (6, 0.05) })
                for (var n = 1; n < tones.Length; n++)
                    tune.Add(At(time + beat) + n * 0.016, on.Pluck(tones[n], 2 * quaver), Soft(volume), 0.15);
        }
    }
}
