/*
 * Chooses between simulating an hour of play and making or checking the sound files. Making writes
 * all effects and tunes and then goes on to the same check that "check" does alone. The exit code
 * is the number of findings, 1 after an IOException, or 2 after printing the help.
 */
using Gridwise.Sounds;

if (args.Any(static word => word.StartsWith('-')))
{
    Console.WriteLine(
        """
        assets/sounds         generates the game's sounds, and measures them
        check assets/sounds   only measures the existing ones
        hour hour.ogg         plays the game for an hour and measures the sound; with a file name, saves the recording
        """
    );
    return 2;
}
try
{
    return args.FirstOrDefault() == "hour" ? Hour.Listen(args.ElementAtOrDefault(1)) : MakeOrCheck();
}
catch (IOException exception)
{
    Console.Error.WriteLine(exception.Message);
    return 1;
}

int MakeOrCheck()
{
    var check = args.FirstOrDefault() == "check";
    // "check" is skipped if present, and the next word is the folder.
    var folder = args.Skip(check ? 1 : 0).FirstOrDefault() ?? "assets/sounds";
    string PathOf(string name) => Path.Combine(folder, name + ".ogg");

    if (!check)
    {
        Directory.CreateDirectory(folder);
        foreach (var (name, loudness, make) in Effects.Files)
        {
            var sound = make();
            sound.Trim();
            // Decibels become a factor: a sound at -14 that should be at -20 is multiplied by
            // 10^(-6 / 20), about 0.5.
            sound.Scale(Math.Pow(10, (loudness - Loudness.OfEffect(sound)) / 20));
            OggFile.Write(PathOf(name), sound, quality: 5);
        }
        foreach (var (name, _, make) in Tunes.All)
        {
            // New instruments for each tune start the random sequence afresh, so a change to one
            // tune leaves the others as they are.
            var sound = make(new Instruments(1));
            sound.Balance();
            sound.Scale(Math.Pow(10, (Tunes.Loudness - Loudness.OfTune(sound)) / 20));
            // Comes after scaling, which could raise the peaks again. The limit is below the 0.7
            // that Fault accepts, since lossy encoding shifts peaks a little.
            sound.Limit(0.64f);
            OggFile.Write(PathOf(name), sound, quality: 2);
        }
    }

    Console.WriteLine($"{"", -24}{"seconds", 8}{"peak", 7}{"loud", 7}{"centre", 8}{"offset", 9}{"first", 8}{"last", 8}{"seam", 6}{"alike", 7}{"kB", 6}");
    var faults = 0;
    var wanted = Effects
        .Files.Select(static effect => (effect.File, effect.Loudness, Verses: 0))
        .Concat(Tunes.All.Select(static tune => (tune.Name, Tunes.Loudness, tune.Verses)));
    foreach (var (name, loudness, verses) in wanted)
    {
        // Reads the file back from disk, so the effects of encoding are measured too.
        var of = Measures.Of(name, verses, OggFile.Read(PathOf(name)));
        var fault = of.Fault(loudness);
        if (fault != "")
            faults++;
        Console.WriteLine(
            $"{name, -24}{of.Seconds, 8:0.00}{of.Peak, 7:0.00}{of.Loudness, 7:0.0}{of.Centre, 8:0}{of.Offset, 9:0.00000}"
                + $"{of.First, 8:0.0000}{of.Last, 8:0.0000}{of.Seam, 6:0.00}{of.Likeness, 7:0.00}{new FileInfo(PathOf(name)).Length / 1024, 6}  {fault}"
        );
    }
    return faults;
}
