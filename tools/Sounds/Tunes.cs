/*
 * Lists the tunes and renders Tropical and Hopeful from note text; a tune is rendered when the
 * Make of its entry in All is called. Both methods create a looping stereo Sound, read melodies
 * and chords through Score, take samples from the instruments they are given and mix them in with
 * Sound.Add. Room.AddTo comes last, as it is given the complete mix. Melodies and chords are
 * separate tables tied together by position alone, so a bar added to one has to be added to the
 * other.
 */
namespace Gridwise.Sounds;

/// <summary>The tunes: one for pages, and two that alternate in games. They loop without a gap.</summary>
public static partial class Tunes
{
    /// <summary>With the default setting, music is played at a quarter of this volume, which is well below the effects.</summary>
    public const double Loudness = -13;

    /// <summary>All tunes with their number of verses. Verses must differ, as players listen to a tune for hours.</summary>
    public static readonly (string Name, int Verses, Func<Instruments, Sound> Make)[] All =
    [
        ("Tropical catchy short", 6, Tropical),
        ("Hopeful Ambient", 4, Hopeful),
        ("Hopeful Ambient 2", 8, Strolling),
    ];

    /// <summary>
    /// A note is a pitch and a length in quavers, r is a rest, and a bar adds up to eight: 1 + 2 +
    /// 2 + 1 + 2 in the first. The bar line at the end lets Tropical join this text with the next
    /// melody.
    /// </summary>
    private const string Verse =
        "A4/1 D5/2 F#5/2 E5/1 D5/2 | B4/1 D5/2 G5/2 F#5/1 E5/2 | C#5/1 E5/2 A5/2 G5/1 F#5/1 E5/1 | F#5/3 D5/3 r/2 | "
        + "B4/1 D5/2 F#5/2 E5/1 D5/2 | G5/1 F#5/2 E5/2 D5/1 B4/2 | C#5/1 D5/1 E5/1 G5/2 F#5/1 E5/2 | D5/3 A4/3 r/2 | ";

    private const string Answer =
        "F#5/3 E5/1 D5/4 | D5/2 E5/1 G5/3 B4/2 | E5/3 C#5/1 A4/4 | r/1 A4/1 D5/1 F#5/3 E5/2 | "
        + "F#5/3 D5/1 B4/4 | r/1 B4/1 D5/1 G5/3 F#5/2 | E5/2 G5/2 F#5/1 E5/3 | D5/6 r/2 | ";

    private const string VerseAgain =
        "A4/1 D5/2 F#5/2 E5/1 D5/2 | B4/1 D5/2 G5/2 F#5/1 E5/2 | C#5/1 E5/2 A5/2 B5/1 A5/2 | F#5/3 A5/3 r/2 | "
        + "B5/1 A5/2 F#5/2 E5/1 D5/2 | G5/1 F#5/2 E5/2 D5/1 B4/2 | C#5/1 E5/2 G5/2 F#5/1 E5/2 | D5/4 r/4 | ";

    private const string Bridge =
        "B5/3 A5/3 G5/2 | A5/3 G5/3 E5/2 | A5/3 F#5/3 C#5/2 | D5/5 B4/1 C#5/1 D5/1 | "
        + "E5/3 G5/3 B5/2 | A5/3 G5/3 E5/2 | F#5/3 D5/3 A4/2 | C#5/3 E5/3 r/2 | ";

    private const string Lull = "B4/4 D5/4 | C#5/4 A4/4 | B4/3 G4/1 B4/4 | A4/6 r/2 | G4/4 B4/4 | F#4/4 B4/2 C#5/2 | D5/3 B4/1 G4/4 | E4/4 A4/2 C#5/2 | ";

    private const string Dance =
        "D5/1 B4/1 D5/1 G5/2 F#5/1 G5/2 | A5/2 G5/1 E5/2 C#5/1 E5/2 | F#5/1 A5/2 F#5/1 D5/2 A4/2 | B4/1 D5/1 F#5/2 E5/1 D5/3 | "
        + "B4/1 D5/1 G5/2 B5/1 A5/1 G5/2 | E5/1 G5/1 A5/2 G5/1 E5/3 | F#5/2 D5/1 E5/1 F#5/2 A5/2 | D5/5 r/3 | ";

    // The lower voice when the verse is repeated: thirds and sixths from the same chords.
    private const string Second =
        "F#4/1 A4/2 D5/2 C#5/1 A4/2 | G4/1 B4/2 D5/2 D5/1 B4/2 | A4/1 C#5/2 E5/2 G5/1 E5/2 | D5/3 F#5/3 r/2 | "
        + "F#5/1 F#5/2 D5/2 C#5/1 B4/2 | B4/1 D5/2 B4/2 B4/1 G4/2 | A4/1 C#5/2 E5/2 D5/1 C#5/2 | A4/4 r/4 | ";

    /// <summary>
    /// One chord per bar. Tropical plays these eight under Verse, Answer and VerseAgain, so a
    /// change has to suit all three melodies.
    /// </summary>
    private static readonly string[] VerseChords = ["D", "G", "A", "D", "Bm", "G", "A", "D"];
    private static readonly string[] BridgeChords = ["G", "A", "F#m", "Bm", "Em", "A", "D", "A"];
    private static readonly string[] LullChords = ["Bm", "F#m", "G", "D", "Em", "Bm", "G", "A"];
    private static readonly string[] DanceChords = ["G", "A", "D", "Bm", "G", "A", "D", "D"];

    /// <summary>
    /// Root and Fifth go to the bass, Strings to the plucked chord. Each name in the chord arrays
    /// has to be a key here, or the lookup in Tropical throws.
    /// </summary>
    private static readonly Dictionary<string, (string Root, string Fifth, string Strings)> Strums = new()
    {
        ["D"] = ("D3", "A2", "F#4 A4 D5"),
        ["G"] = ("G2", "D3", "G4 B4 D5"),
        ["A"] = ("A2", "E3", "E4 A4 C#5"),
        ["Bm"] = ("B2", "F#3", "F#4 B4 D5"),
        ["F#m"] = ("F#2", "C#3", "F#4 A4 C#5"),
        ["Em"] = ("E3", "B2", "E4 G4 B4"),
    };

    private static Sound Tropical(Instruments on)
    {
        // At 104 crotchets per minute, a quaver takes 0.288 s, so the 48 bars last about 110.8 s.
        const double quaver = 60 / 104.0 / 2;
        const int verse = 8;
        // This and the next two are indices of eight-bar parts, counted from 0. They have to match
        // the order in which the melodies are joined below.
        const int returning = 3;
        const int lull = 4;
        const int dance = 5;
        // The order has to be that of the joined melodies: Verse, Answer, Bridge, VerseAgain,
        // Lull, Dance. The number of chords also sets the length of the tune.
        string[] chords = [.. VerseChords, .. VerseChords, .. BridgeChords, .. VerseChords, .. LullChords, .. DanceChords];
        var tune = new Sound(chords.Length * Score.Bar * quaver, channels: 2, loops: true);
        // The fixed seed makes the result repeatable. At delays a note by less than 8 ms, and Soft
        // changes its volume by up to 12%.
        var touch = new Random(7);
        double At(double time) => time * quaver + touch.NextDouble() * 0.008;
        double Soft(double volume) => volume * (0.88 + touch.NextDouble() * 0.24);

        foreach (var note in Score.Read(Verse + Answer + Bridge + VerseAgain + Lull + Dance))
        {
            // Whole division gives the bar, then the part: quaver 200 is in bar 25, which is in
            // part 3, the returning verse.
            var part = note.Start / Score.Bar / verse;
            // The repeated verse is an octave higher.
            if (part == returning)
                tune.Add(At(note.Start), on.Kalimba(note.Pitch * 2), Soft(0.2), 0.2);
            else if (part == 2)
                tune.Add(At(note.Start), on.Kalimba(note.Pitch), Soft(0.24), 0.2);
            else
                tune.Add(At(note.Start), on.Marimba(note.Pitch), Soft(0.3), -0.12);
            // The dance melody, already added for the marimba, is doubled softly an octave higher.
            if (part == dance)
                tune.Add(At(note.Start), on.Kalimba(note.Pitch * 2), Soft(0.07), 0.3);
        }
        // Times in Second count from 0, so they are moved by 3 * 8 * 8 = 192 quavers to lie under
        // the returning verse.
        foreach (var note in Score.Read(Second))
            tune.Add(At(returning * verse * Score.Bar + note.Start), on.Marimba(note.Pitch), Soft(0.15), -0.3);

        for (var bar = 0; bar < chords.Length; bar++)
        {
            var time = bar * Score.Bar;
            var (root, fifth, strings) = Strums[chords[bar]];
            // Bars 32 to 39 get one long bass note and a slow broken chord. The continue also
            // keeps the strums and the shaker out of them.
            if (bar / verse == lull)
            {
                tune.Add(At(time), on.Bass(Score.Pitch(root), 6 * quaver), Soft(0.24));
                var beat = 0;
                // The beat is raised before it is used, so the three tones fall on quavers 2, 4
                // and 6. A fourth would land in the next bar.
                foreach (var pitch in Score.Chord(strings))
                    tune.Add(At(time + (beat += 2)), on.Pluck(pitch, 3 * quaver), Soft(0.08), -0.4);
                continue;
            }
            // The bass plays on quavers 0, 3 and 6, with lengths just below the 3, 3 and 2 quavers
            // that remain until its next note.
            tune.Add(At(time), on.Bass(Score.Pitch(root), 2.6 * quaver), Soft(0.25));
            tune.Add(At(time + 3), on.Bass(Score.Pitch(fifth), 2.6 * quaver), Soft(0.2));
            tune.Add(At(time + 6), on.Bass(Score.Pitch(root), 1.6 * quaver), Soft(0.22));
            foreach (var (beat, volume) in new[] { (2, 0.075), (5, 0.05), (6, 0.07) })
            {
                // The strings are 11 ms apart, more than the random delay in At, so they sound
                // from low to high.
                var spread = 0.0;
                foreach (var pitch in Score.Chord(strings))
                    tune.Add(At(time + beat) + (spread += 0.011), on.Pluck(pitch, 1.2 * quaver), Soft(volume), -0.4);
            }
            // The shaker joins at bar 8, once the first verse is over.
            if (bar < verse)
                continue;
            // Starting 20 ms early outweighs the random delay of up to 8 ms, so the shaker stays
            // ahead of the beat. Quavers 2 and 6 are accented.
            for (var beat = 0; beat < Score.Bar; beat++)
                tune.Add(At(time + beat) - 0.02, on.Shaker(0.09), Soft(beat % 4 == 2 ? 0.06 : 0.028), 0.45);
        }
        Room.AddTo(tune, 0.1, 0.9);
        return tune;
    }

    /// <summary>
    /// Each chord lasts two bars, and eight of them make a verse. Four tones are needed, as the
    /// drops in Hopeful refer to tones 1 to 3.
    /// </summary>
    private static readonly string[] Airs =
    [
        "D3 A3 E4 F#4",
        "G2 D3 B3 F#4",
        "B2 F#3 A3 D4",
        "A2 E3 B3 C#4",
        "G2 D3 A3 B3",
        "F#2 D3 A3 D4",
        "E3 G3 B3 F#4",
        "A2 E3 G3 D4",
        "D3 A3 E4 F#4",
        "G2 D3 B3 F#4",
        "F#2 C#3 A3 E4",
        "A2 E3 B3 C#4",
        "G2 D3 A3 B3",
        "F#2 D3 A3 D4",
        "E3 G3 B3 D4",
        "A2 E3 G3 C#4",
        "B2 F#3 A3 D4",
        "G2 D3 F#3 B3",
        "D3 A3 D4 E4",
        "A2 E3 A3 C#4",
        "E3 B3 D4 G4",
        "B2 F#3 B3 D4",
        "G2 D3 A3 B3",
        "A2 E3 A3 D4",
        "B2 F#3 B3 C#4",
        "G2 D3 B3 E4",
        "D3 A3 C#4 F#4",
        "A2 E3 A3 E4",
        "E3 G3 B3 D4",
        "B2 F#3 A3 D4",
        "G2 D3 F#3 A3",
        "A2 E3 G3 C#4",
    ];

    /// <summary>
    /// These 16 bars fill the eight chords of one verse; a longer melody would run into the next.
    /// </summary>
    private const string Song =
        "F#5/4 A5/4 | E5/8 | D5/4 B4/4 | D5/8 | C#5/4 E5/4 | A4/8 | B4/4 C#5/4 | E5/8 | "
        + "D5/4 G5/4 | F#5/8 | A5/4 F#5/4 | D5/8 | E5/4 G5/4 | B4/8 | A4/4 D5/4 | C#5/8 | ";

    private const string DarkSong =
        "F#5/6 D5/2 | B4/8 | r/2 D5/3 G5/3 | F#5/8 | A5/4 F#5/2 E5/2 | D5/8 | r/2 C#5/3 E5/3 | E5/8 | "
        + "G5/4 E5/4 | B4/6 D5/2 | D5/3 C#5/1 B4/4 | F#4/8 | r/2 B4/2 D5/2 G5/2 | A5/8 | A5/4 G5/2 E5/2 | C#5/4 E5/4 | ";

    private static Sound Hopeful(Instruments on)
    {
        // At 68 crotchets per minute, a quaver takes 0.441 s and an air of 16 quavers 7.06 s, so
        // the 32 airs last about 226 s.
        const double quaver = 60 / 68.0 / 2;
        const int air = Score.Bar * 2;
        const int verse = 8;
        (int Time, int Tone, double Volume)[][] drops =
        [
            [(0, 1, 0.1), (3, 2, 0.08), (6, 3, 0.1), (11, 2, 0.07)],
            [(2, 2, 0.08), (5, 3, 0.1), (8, 1, 0.08), (13, 3, 0.06)],
            [(0, 3, 0.09), (4, 1, 0.08), (9, 2, 0.09)],
            [(1, 1, 0.08), (6, 2, 0.09), (10, 3, 0.08), (14, 1, 0.06)],
        ];
        var tune = new Sound(Airs.Length * air * quaver, channels: 2, loops: true);
        var touch = new Random(11);
        double At(double time) => time * quaver + touch.NextDouble() * 0.02;

        for (var i = 0; i < Airs.Length; i++)
        {
            var tones = Score.Chord(Airs[i]);
            // The pad starts 1.2 s before its air. For the first air that is a negative time,
            // which Sound.Add wraps to the end of the loop. The four tones are spread from -0.6 to
            // 0.6.
            for (var n = 0; n < tones.Length; n++)
                tune.Add(i * air * quaver - 1.2, on.Pad(tones[n], air * quaver, 2.4), n == 0 ? 0.055 : 0.045, n * 0.4 - 0.6);
            // The first two verses alternate between rows 0 and 1, the last two between rows 2 and
            // 3: air 19 gives 19 / 8 / 2 * 2 + 19 % 2 = 3.
            foreach (var (time, tone, volume) in drops[i / verse / 2 * 2 + i % 2])
                tune.Add(At(i * air + time), on.Kalimba(tones[tone] * 2), volume, 0.5 - tone * 0.25);
        }
        // Only every second verse has a melody.
        foreach (var note in Score.Read(Song))
            tune.Add(At(verse * air + note.Start), on.Marimba(note.Pitch), 0.16, -0.15);
        // This melody starts at quaver 3 * 8 * 16 = 384, in the fourth verse; Song starts at 128,
        // in the second.
        foreach (var note in Score.Read(DarkSong))
            tune.Add(At(3 * verse * air + note.Start), on.Kalimba(note.Pitch), 0.14, 0.15);
        for (var i = 0; i < Airs.Length; i += verse)
            tune.Add(At(i * air), on.Bell(Score.Pitch("A5"), 0.9), 0.025, 0.3);
        Room.AddTo(tune, 0.2, 2.6);
        return tune;
    }
}
