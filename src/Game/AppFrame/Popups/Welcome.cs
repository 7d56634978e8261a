using System.Globalization;

namespace Gridwise.AppFrame;

/// <summary>A short greeting on each of the first days.</summary>
public sealed class Welcome : MessagePopup
{
    private const int Days = 7;

    // Set by the scene.
    public Text Answer { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        var day = Math.Clamp(GameSaveManager.Stats.numWelcomeMessagesShown + 1, 1, Days);
        SetMessage(Words("header"), Words("message"));
        Answer.Value = StringTable.Get(day == 1 ? "button_start" : "button_continue");
        GameSaveManager.Stats.ShownWelcomeMessage();

        string Words(string part) => StringTable.Get(string.Create(CultureInfo.InvariantCulture, $"welcome_day{day}_{part}"));
    }
}
