namespace Gridwise.Game.Tests;

internal static class BusyFolder
{
    private const int Tries = 100;

    /// <summary>Deletes a folder in which another process or thread may still be writing its last file.</summary>
    public static void Delete(string folder)
    {
        for (var left = Tries; ; left--)
        {
            try
            {
                Directory.Delete(folder, true);
                return;
            }
            catch (IOException) when (left > 0)
            {
                Thread.Sleep(50);
            }
        }
    }
}
