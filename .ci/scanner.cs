#:property PublishAot=false
// Reads each new or changed file in a folder for a moment, as virus scanners do. Meanwhile, Windows lets nobody rename or delete it.
var known = new Dictionary<string, (DateTime, long)>();
for (var folder = Directory.CreateDirectory(args[0]); ; Thread.Sleep(1))
{
    foreach (var file in folder.GetFiles("*", new EnumerationOptions { RecurseSubdirectories = true }))
    {
        try
        {
            var state = (file.LastWriteTimeUtc, file.Length);
            if (known.GetValueOrDefault(file.FullName) == state)
                continue;
            var reading = file.Open(FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            known[file.FullName] = state;
            // Some scanners take seconds. The game waits for that, but SQLite soon gives up if it can't delete its journal.
            _ = Task.Delay(file.Name.EndsWith("-journal") ? 2000 : 200).ContinueWith(_ => reading.Dispose());
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The game has locked or deleted it.
        }
    }
}
