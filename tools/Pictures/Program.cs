/*
 * Runs one of three commands, chosen by the first argument and the exact number of arguments. The
 * stock command turns chosen drawings into puzzles and writes them to a text file, which sheets
 * later reads to draw its images; icons works from the drawings and its own list. Success returns
 * 0, and arguments that match no command print the usage to the error stream and return 2.
 */
using System.Diagnostics;
using Gridwise.Pictures;
using Gridwise.Press.Pictures;

const string usage = """
    DRAWINGS.json is icons.json from the npm package @iconify-json/fluent-emoji-flat.

    stock DRAWINGS.json CHOSEN.txt PICTURES.txt   makes the stock of pictures from the chosen drawings
    icons DRAWINGS.json ICONS.txt FOLDER          writes the drawings that rewards, covers and events show, one file each
    sheets PICTURES.txt FOLDER                    draws contact sheets of the stock, one colour beside several
    """;

switch (args)
{
    case ["stock", var drawings, var chosen, var stock]:
        var watch = Stopwatch.StartNew();
        var pictures = StockMaker.Make(FlatDrawing.ReadAll(drawings), Choice.ReadAll(chosen));
        File.WriteAllText(stock, PictureStock.Write(pictures));
        Console.WriteLine(
            $"{pictures.Count} pictures, {pictures.Count(picture => picture.HasInk)} boards in one colour "
                + $"and {pictures.Count(picture => picture.HasColors)} in several, in {watch.Elapsed.TotalSeconds:0} s"
        );
        return 0;

    case ["icons", var drawings, var chosen, var folder]:
        var all = FlatDrawing.ReadAll(drawings);
        Directory.CreateDirectory(folder);
        foreach (var line in File.ReadLines(chosen))
        {
            // A line has the form file=drawing, and spaces around the sign are trimmed. Blank
            // lines are not allowed, as names[1] must exist.
            var names = line.Split('=', StringSplitOptions.TrimEntries);
            File.WriteAllText(Path.Combine(folder, names[0] + ".svg"), IconWriter.Write(all[names[1]]));
        }
        return 0;

    case ["sheets", var stock, var folder]:
        var made = PictureStock.Read(File.ReadAllText(stock));
        Directory.CreateDirectory(folder);
        foreach (var ofSide in made.GroupBy(picture => picture.Side))
        {
            var entries = ofSide.Select(picture => (picture.Title, ContactSheet.Boards(picture))).ToArray();
            // For example, 200 pictures with side 15 give 15-1.png and 15-2.png with 96 pictures
            // each, and 15-3.png with 8.
            foreach (var (sheet, part) in entries.Chunk(96).Index())
                ContactSheet.Save(Path.Combine(folder, $"{ofSide.Key}-{sheet + 1}.png"), part, 8, 90);
        }
        return 0;

    default:
        Console.Error.WriteLine(usage);
        return 2;
}
