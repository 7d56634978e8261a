using Gridwise.Sounds;

// Makes the game's sounds, or with "check" only measures those that are there:
//   dotnet run -c Release --project tools/Sounds -- [check] assets/sounds
var check = args.FirstOrDefault() == "check";
var folder = args.Skip(check ? 1 : 0).FirstOrDefault() ?? "assets/sounds";
string PathOf(string name) => Path.Combine(folder, name + ".ogg");

if (!check)
{
    Directory.CreateDirectory(folder);
    for (var i = 0; i < Effects.All.Length; i++)
    {
        var (name, loudness, make) = Effects.All[i];
        var sound = make(new Instruments(100 + i));
        sound.Trim();
        sound.Scale(Math.Pow(10, (loudness - Loudness.OfEffect(sound)) / 20));
        OggFile.Write(PathOf(name), sound, quality: 5);
    }
    foreach (var (name, make) in Tunes.All)
    {
        var sound = make(new Instruments(1));
        sound.Scale(Math.Pow(10, (Tunes.Loudness - Loudness.OfTune(sound)) / 20));
        OggFile.Write(PathOf(name), sound, quality: 3);
    }
}

Console.WriteLine($"{"",-24}{"seconds",8}{"peak",7}{"loud",7}{"centre",8}{"offset",9}{"first",8}{"last",8}{"seam",6}{"kB",6}");
var faults = 0;
var wanted = Effects.All.Select(e => (e.Name, e.Loudness, Tune: false)).Concat(Tunes.All.Select(t => (t.Name, Tunes.Loudness, Tune: true)));
foreach (var (name, loudness, tune) in wanted)
{
    var of = Measures.Of(name, tune, OggFile.Read(PathOf(name)));
    var fault = of.Fault(loudness);
    if (fault != "") faults++;
    Console.WriteLine($"{name,-24}{of.Seconds,8:0.00}{of.Peak,7:0.00}{of.Loudness,7:0.0}{of.Centre,8:0}{of.Offset,9:0.00000}{of.First,8:0.0000}{of.Last,8:0.0000}{of.Seam,6:0.00}{new FileInfo(PathOf(name)).Length / 1024,6}  {fault}");
}
return faults;
