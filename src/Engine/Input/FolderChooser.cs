namespace Gridwise.Engine;

/// <summary>The system's own way to choose a folder. Without a window nothing is asked, and the answer can be given beforehand.</summary>
public sealed class FolderChooser
{
    /// <summary>What is chosen where no window can ask; empty for nothing.</summary>
    public string Answer { get; set; } = "";

    internal Action<string, Action<string?>>? Show { get; set; }

    /// <summary>Asks the player; the answer comes in a later frame, or never. Null means that the system can't ask.</summary>
    /// <param name="first">The folder to begin in, or empty.</param>
    public void Ask(string first, Action<string?> chosen)
    {
        if (Show is not null) Show(first, chosen);
        else if (Answer.Length > 0) chosen(Answer);
    }
}
