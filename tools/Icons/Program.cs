using Gridwise.Icons;

if (args is not [var drawing, var folder])
{
    Console.Error.WriteLine("DRAWING.svg FOLDER   writes the drawing as a program's icon for each system: .png, .ico and .icns");
    return 2;
}
var icon = new ProgramIcon(drawing);
var name = Path.Combine(Directory.CreateDirectory(folder).FullName, Path.GetFileNameWithoutExtension(drawing));
File.WriteAllBytes(name + ".png", icon.Draw(256));
File.WriteAllBytes(name + ".ico", icon.ForWindows());
File.WriteAllBytes(name + ".icns", icon.ForMac());
return 0;
