using Gridwise.Platform;

namespace Gridwise.PlayerServices;

/// <summary>The page for writing to the help desk. It shows all the data that is sent along. An unsent text stays until the next time.</summary>
public sealed class ContactSupport : NamedPopup<ContactSupport>
{
    private List<(string Name, string Value)> facts = [];
    private string writer = "";
    private IReadOnlyDictionary<string, IReadOnlyList<string>> log = new Dictionary<string, IReadOnlyList<string>>();

    // Set by the scene.
    public InputField Words { get; set; } = null!;
    public Action<IReadOnlyList<(string Name, string Value)>> ShowFacts { get; set; } = static _ => { };
    public Action<IReadOnlyDictionary<string, IReadOnlyList<string>>> ShowLog { get; set; } = static _ => { };
    public Text Where { get; set; } = null!;
    public Button SendButton { get; set; } = null!;
    public Text SendWords { get; set; } = null!;
    public Icon SendSign { get; set; } = null!;

    public void Show((PuzzleType Type, int SubType, int ID) puzzle)
    {
        // Don't show one player's unsent text to the next.
        if (writer != CloudSaveManager.currentPlayerIdentifier)
            Words.Value = "";
        writer = CloudSaveManager.currentPlayerIdentifier;
        facts = LetterFacts.Gather(puzzle);
        log = LetterFacts.GatherLog();
        ShowFacts(facts);
        ShowLog(log);
        var sends = Firebase_App.Available;
        Where.Value = StringTable.Get(sends ? "letter_where" : "letter_where.here");
        SendWords.Value = StringTable.Get(sends ? "letter_send" : "letter_save");
        SendSign.Picture = sends ? "mail" : "file";
        WordsChanged(Words.Value);
        PopupController.Instance2?.ShowPage(this);
        MeasureFolder(facts).Unattended();
    }

    /// <summary>Turns off the music while the player is writing.</summary>
    public override void Setup(Popup popup) => Music.Mute();

    public override void Delete(Popup popup) => Music.Unmute();

    public override void TotallyVisible() => World.Focus.Current = Words.Node;

    public void WordsChanged(string words) => SendButton.Interactable = !string.IsNullOrWhiteSpace(words);

    public void Clicked_Close() => Close(PopupButton.Cancel);

    public void Clicked_Send()
    {
        if (!SendButton.Interactable)
            return;
        SendButton.Interactable = false;
        var letter = new Letter(Words.Value.Trim(), facts.ToDictionary(static fact => fact.Name, static fact => fact.Value), log);
        if (Firebase_App.Available)
        {
            HelpshiftAssistant.Instance?.Send(letter);
            Words.Value = "";
            PopupController.Instance2?.ShowMessage(StringTable.Get("letter_thanks"), StringTable.Get("letter_thanks.text"));
        }
        else
            SaveReport(letter).Unattended();
    }

    private async Task SaveReport(Letter letter)
    {
        var (folder, now) = (World.Options.DataFolder, World.Clock.Date);
        try
        {
            var place = await Task.Run(() => LetterReport.Save(letter, folder, now));
            Words.Value = "";
            Where.Value = StringTable.Get("letter_saved", Text.Escape(place));
            World.Browser.ShowFolder(place);
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException)
        {
            Where.Value = $"{DiskTrouble.Title(problem)}. {StringTable.Get("letter_refused")}";
            WordsChanged(Words.Value);
        }
    }

    /// <summary>Adds the sizes of the game's folders when they have been measured, without delaying the page.</summary>
    private async Task MeasureFolder(List<(string Name, string Value)> gathered)
    {
        var folder = World.Options.DataFolder;
        var printed = new ContentFiles(folder, World.Log).PrintedFolder;
        var sizes = await Task.Run(() => new[] { LetterFacts.Measure("Data Directory Stats", folder), LetterFacts.Measure("Cache Directory Stats", printed) });
        if (gathered != facts)
            return;
        facts.AddRange(sizes);
        ShowFacts(facts);
    }
}
