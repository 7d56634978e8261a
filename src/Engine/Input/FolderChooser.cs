namespace Gridwise.Engine;

/// <summary>The system's dialog for choosing a folder. Without a window, a preset answer is returned instead.</summary>
public sealed class FolderChooser
{
    /// <summary>The answer to use without a window; empty for none.</summary>
    public string Answer { get; set; } = "";

    internal Action<string, Action<string?>>? Show { get; set; }

    /// <summary>Opens the dialog. The callback comes in a later frame, or never if the player cancels; null means that the system has no such dialog.</summary>
    /// <param name="first">The folder to start in, or empty.</param>
    public void Ask(string first, Action<string?> chosen)
    {
        if (Show is not null)
            Show(first, chosen);
        else if (Answer.Length > 0)
            chosen(Answer);
    }
}
