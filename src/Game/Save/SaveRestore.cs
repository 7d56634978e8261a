using System.Collections;

namespace Gridwise.Save;

/// <summary>Talks with the player about the copy of his save.</summary>
public static class SaveRestore
{
    extension(GameSaveManager saves)
    {
        /// <summary>Goes on with the server's copy in the place of this computer's save, if the player wants it. Nothing changes here before all of it has come.</summary>
        public IEnumerator RestoreFromCloud()
        {
            var finding = CloudSaveManager.FindCopy();
            yield return finding;
            if (finding.Result is not [var copy])
            {
                WaitingLine.Tell(StringTable.Get("account_restore"), StringTable.Get(finding.Result is null ? "account_away" : "account_nothing"));
                yield break;
            }
            var (coins, tokens) = GameSaveManager.PurseOf(copy);
            if (PopupController.Instance2?.ShowCloudRestore(CloudDataFailedAutoMerge.Summary(copy.Get(SaveKeys.LastRun) ?? "", coins, tokens)) is not { } asked) yield break;
            yield return asked.NextAnswer();
            if (asked.Answer == PopupButton.Yes) saves.GoOnWith(copy, [CloudSaveManager.ComputerName]);
        }
    }
}
