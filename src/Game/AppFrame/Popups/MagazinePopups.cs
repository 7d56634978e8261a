using System.Numerics;
using WhichPopup = Gridwise.Ui.Popups.PopupController.WhichPopup;

namespace Gridwise.AppFrame;

/// <summary>The popups that know the magazine: its purse, its puzzles and its events.</summary>
public static class MagazinePopups
{
    extension(PopupController popups)
    {
        /// <summary>Offers the reward of a new day, which waits in the save.</summary>
        public Popup ShowNewDay(int days, int coins, int tokens, int max_days)
        {
            popups.Panel<DailyRewardGW>(WhichPopup.DailyReward)?.SetStreak(days, max_days);
            return popups.Display(new Popup(WhichPopup.DailyReward) { reward_AmountCoin = coins, reward_AmountToken = tokens, reward_autoTrigger = false }, PopupController.Fanfare, 0.25f);
        }

        /// <summary>Offers a locked puzzle for its tokens; then asks for the difficulty if that is free to choose.</summary>
        /// <param name="tokensRequired">How many tokens the player lacks.</param>
        /// <param name="thumbnail">The puzzle's miniature, of which the given part is shown.</param>
        /// <param name="sponsored">A show of this kind opens it, and no tokens are asked for.</param>
        public Popup ShowUnlockPuzzle(int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv, AdFormat? sponsored = null)
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel) panel.SponsoredBy = sponsored;
            return popups.ShowPuzzle(WhichPopup.PayForPuzzle, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);
        }

        /// <summary>Says in the popup that unlocks a puzzle which event has a piece there.</summary>
        public void ShowingEvent(PuzzleType? type, int puzzleID)
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is not { } panel) return;
            var (held, piece) = PuzzleEvents.OpenPieces.FirstOrDefault(open => type is { } kind && open.Piece.IsOn(kind, puzzleID));
            panel.ShowingEvent(held, piece);
        }

        /// <summary>Asks for the difficulty alone.</summary>
        public Popup ShowPuzzleDifficulty(PuzzleType type, int subType, int puzzleID)
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel) (panel.Purchased, panel.TokensRequired, panel.SponsoredBy) = (true, 0, null);
            return popups.Display(new Popup(WhichPopup.PayForPuzzle) { puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
        }

        /// <summary>Offers a solved puzzle to be played again.</summary>
        public Popup ShowPlayAgain(int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv) =>
            popups.ShowPuzzle(WhichPopup.PuzzleCompletedPlayAgain, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);

        /// <summary>Greets with an event that begins.</summary>
        public Popup ShowEvent_WelcomePhrase(string title, string welcome, string instructions, string remaining)
        {
            popups.Panel<Popup_WelcomePhrase>(WhichPopup.Event_WelcomePhrase)?.Setup(title, welcome, instructions, remaining);
            return popups.Display(new Popup(WhichPopup.Event_WelcomePhrase), PopupController.Fanfare);
        }

        /// <summary>Offers a version that is newer than this one.</summary>
        public Popup ShowNewerVersion(string latest)
        {
            if (popups.Panel<SmallQuestion>(WhichPopup.NewerVersion) is { } panel) panel.Sentence.Value = StringTable.Get("prompt_for_update_message", latest, App.version);
            return popups.Display(new Popup(WhichPopup.NewerVersion), PopupController.Knock);
        }

        /// <summary>Asks whether the server's copy shall take the place of this computer's save.</summary>
        /// <param name="copy">What it holds.</param>
        public Popup ShowCloudRestore(string copy)
        {
            if (popups.Panel<YesNo>(WhichPopup.CloudConfirmRestore) is { } panel) panel.Copy = copy;
            return popups.Display(new Popup(WhichPopup.CloudConfirmRestore), PopupController.Fanfare);
        }

        /// <summary>Celebrates a new level.</summary>
        public Popup ShowAwardReceived(AchievementAward award)
        {
            popups.Panel<AchievementEarned>(WhichPopup.AwardReceived)?.SetAward(award);
            return popups.Display(new Popup(WhichPopup.AwardReceived), PopupController.Fanfare);
        }

        private Popup ShowPuzzle(WhichPopup which, int tokens, int tokensRequired, PuzzleType type, int subType, int puzzleID, bool allowDifficulty, Texture? thumbnail, Vector4 uv)
        {
            if (popups.Panel<PuzzlePopup>(which) is { } panel)
            {
                (panel.Purchased, panel.TokensRequired, panel.AllowDifficulty) = (false, tokensRequired, allowDifficulty);
                panel.SetupPuzzleImage(thumbnail, uv);
            }
            return popups.Display(new Popup(which) { cost = tokens, puzzleType = type, puzzleSubType = subType, puzzleID = puzzleID });
        }
    }

    extension(PopupController)
    {
        /// <summary>Credits a popup's reward; the completion runs when the last coin has landed.</summary>
        public static void triggerRewards2(Popup popup, Action? completed, Node? fromCoins, Node? fromTokens)
        {
            if (popup.reward_AmountCoin > 0) GameSaveManager.add_Coins(popup.reward_AmountCoin, fromCoins ?? popup.popupHandler?.Node);
            if (popup.reward_AmountToken > 0) GameSaveManager.add_Tokens(popup.reward_AmountToken, fromTokens ?? popup.popupHandler?.Node);
            if (completed is not null) RewardController.OnCompleted(completed);
        }
    }
}
