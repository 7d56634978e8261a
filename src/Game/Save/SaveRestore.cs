using System.Collections;

namespace Gridwise.Save;

/// <summary>Asks the player about restoring the save from its backup.</summary>
public static class SaveRestore
{
    extension(GameSaveManager saves)
    {
        /// <summary>Offers to replace this computer's save with the backup on the server.
        /// Nothing is changed before the backup is completely downloaded.</summary>
        public IEnumerator RestoreFromCloud()
        {
            var finding = CloudSaveManager.FindCopy();
            yield return finding;
            if (finding.Result is not [var copy])
            {
                MessageQueue.Enqueue(StringTable.Get("account_restore"), StringTable.Get(finding.Result is null ? "account_away" : "account_nothing"));
                yield break;
            }
            var (coins, tokens) = GameSaveManager.PurseOf(copy);
            if (PopupController.Instance2?.ShowCloudRestore(CloudDataFailedAutoMerge.Summary(copy.Get(SaveKeys.LastRun) ?? "", coins, tokens)) is not { } asked)
                yield break;
            yield return asked.NextAnswer();
            if (asked.Answer == PopupButton.Yes)
                saves.SwitchTo(copy, [CloudSaveManager.ComputerName]);
        }
    }
}
