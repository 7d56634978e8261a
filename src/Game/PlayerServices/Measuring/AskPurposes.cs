namespace Gridwise.PlayerServices;

/// <summary>Asks for the player's consent, with a checkbox for each purpose. Closing it isn't an answer: the question comes again another day.</summary>
public sealed class AskPurposes : NamedPopup<AskPurposes>
{
    // Set by the scene.
    public Action<IReadOnlyList<Purpose>> Print { get; set; } = static _ => { };
    public Dictionary<Purpose, Toggle> Ticks { get; } = [];
    public Button AllowButton { get; set; } = null!;

    public override PopupButton? BackAnswer => PopupButton.Cancel;

    public Popup Show(IReadOnlyList<Purpose> purposes)
    {
        Print(purposes);
        TickChanged();
        return PopupController.Instance!.ShowCustomPopup(this);
    }

    /// <summary>The button is disabled while nothing is checked.</summary>
    public void TickChanged()
    {
        AllowButton.Interactable = Ticks.Values.Any(static tick => tick.On);
        AllowButton.Get<CanvasGroup>()!.Alpha = AllowButton.Interactable ? 1 : 0.45f;
    }

    public void DeclinePressed()
    {
        foreach (var purpose in Ticks.Keys)
            PrivacyFlow.Instance?.Choose(purpose, false);
        Close(PopupButton.No);
    }

    public void AllowPressed()
    {
        foreach (var (purpose, tick) in Ticks)
            PrivacyFlow.Instance?.Choose(purpose, tick.On);
        Close(PopupButton.Yes);
    }
}
