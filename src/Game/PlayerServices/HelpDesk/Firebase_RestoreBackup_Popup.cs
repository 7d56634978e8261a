using System.Collections;

namespace Gridwise.PlayerServices;

/// <summary>Restores a backup of the save that the help desk has provided, and shows the progress.
/// Nothing changes until the backup has been downloaded completely.</summary>
public sealed class Firebase_RestoreBackup_Popup : NamedPopup<Firebase_RestoreBackup_Popup>
{
    private bool inprogress;

    // Set by the scene.
    public Button continueButton { get; set; } = null!;
    public Text messageTM { get; set; } = null!;

    /// <summary>Can't be closed while the restore is running.</summary>
    public override PopupButton? BackAnswer => inprogress ? null : PopupButton.Continue;

    public void Show(HelpshiftAttachmentObject gift)
    {
        if (inprogress || PopupController.Instance is not { } popups)
            return;
        inprogress = true;
        continueButton.Interactable = false;
        messageTM.Value = "";
        popups.ShowCustomPopup(this);
        popups.Run(Begin(gift));
    }

    public void ContinuePressed() => Close(PopupButton.Continue);

    private IEnumerator Begin(HelpshiftAttachmentObject gift)
    {
        addMessage("start");
        addMessage("connect");
        var finding = Firebase_FireStore.Find(gift.number);
        yield return finding;
        var found = finding.Result;
        if (found.Save is not null)
        {
            addMessage("found");
            yield return null;
            var restoring = GameSaveManager.instance!.Restore(found, records => Gifts.RecordsOfRestore(gift, records));
            yield return restoring;
            if (restoring.Result)
                yield break;
        }
        addMessage("failed");
        addMessage(
            found.Save is not null ? "disk"
            : found.OutOfReach ? "away"
            : "nothing"
        );
        inprogress = false;
        continueButton.Interactable = true;
    }

    private void addMessage(string message) => messageTM.Value += StringTable.Get($"restore_{message}") + "\n";
}
