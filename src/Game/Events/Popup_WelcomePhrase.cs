using Gridwise.Events.Phrase;

namespace Gridwise.Events;

/// <summary>Welcomes the player when an event begins, with its title, the question in letter tiles, and the instructions.</summary>
public sealed class Popup_WelcomePhrase : PopupHandler
{
    // Set by the scene.
    public Text Title { get; set; } = null!;
    public LetterTiles PunchLineTitle { get; set; } = null!;
    public Text Instructions { get; set; } = null!;
    public Text TimeRemaining { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public void Setup(string title, string punchLine, string instructions, string remaining)
    {
        (Title.Value, Instructions.Value) = (Text.Escape(title), Text.Escape(instructions));
        PunchLineTitle.Show(punchLine.ToUpperInvariant());
        TimeRemaining.Value = $"<sprite name=clock> {StringTable.Get("event_remaining", remaining)}";
    }

    public void Clicked_Later() => Close(PopupButton.Cancel);

    public void Clicked_Find() => Close(PopupButton.Continue);
}
