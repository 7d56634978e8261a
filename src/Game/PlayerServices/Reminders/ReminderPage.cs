using System.Globalization;
using ImGuiNET;

namespace Gridwise.PlayerServices;

/// <summary>The developer panel's page on reminders. It lists what is scheduled and can send test reminders.</summary>
internal sealed class ReminderPage(NotificationManager manager, AskRecord asked)
{
    private static readonly (string Words, int Seconds, bool Repeats)[] Trials =
    [
        ("In 10 seconds", 10, false),
        ("In 30 seconds", 30, false),
        ("Every minute", 60, true),
        ("Every hour", 3600, true),
    ];

    private IReadOnlyList<NotificationConfig> next = [];
    private string info = "";

    public void Draw()
    {
        if (MobileNotifications.Instance is not { } notes)
            return;
        CP.Text($"The desktop shows notes: {notes.IsAuthorized()?.ToString() ?? "not known yet"}; the player is reminded: {manager.Authorised}");
        if (ImGui.Button("Ask the desktop"))
            notes.Authorize().Unattended();
        CP.Text(
            string.Create(CultureInfo.InvariantCulture, $"Asked {asked.askCount} times in {asked.appVersion ?? "no version"}, not again before {asked.when:g}")
        );
        ImGui.Checkbox("Never ask", ref asked.neverShow);
        if (ImGui.Button("Ask the player"))
        {
            World.Current.Developer.Visible = false;
            manager.AskUserToAllowNotifications(true);
        }
        ImGui.BeginDisabled(notes.IsAuthorized() != true);
        foreach (var (words, seconds, repeats) in Trials)
            if (ImGui.Button(words))
                Try(notes, TimeSpan.FromSeconds(seconds), repeats);
        ImGui.EndDisabled();
        if (ImGui.Button("Was one pressed?"))
            info = notes.WasNotificationClicked(out var number) ? $"Number {number} was." : "None was.";
        if (ImGui.Button("What would come now?"))
            next = ReminderSchedule.Make(GameSaveManager.TimeNow());
        CP.Text(info);
        foreach (var reminder in notes.Scheduled.Concat(next))
            CP.Text(string.Create(CultureInfo.InvariantCulture, $"{reminder.time:g}  {reminder.number}: {reminder.title}\n{reminder.body}"));
        ImGui.Separator();
        if (AskForReview.InstanceExists)
            AskForReview.Instance.Draw();
        ImGui.Separator();
        CP.Text($"Version {App.version}; newer: {AppUpdates.Latest ?? "none"}");
        if (!ImGui.Button("Tell of a newer version"))
            return;
        World.Current.Developer.Visible = false;
        PromptForUpdate.ShowAlert(AppUpdates.Latest ?? App.version);
    }

    private void Try(MobileNotifications notes, TimeSpan delay, bool repeats)
    {
        var now = GameSaveManager.TimeNow();
        var trial = new NotificationConfig(
            0,
            "Gridwise",
            string.Create(CultureInfo.InvariantCulture, $"Planned at {now:T}"),
            now + delay,
            repeats ? delay : default
        );
        notes.ScheduleNotification(trial);
        info = trial.ToString();
    }
}
