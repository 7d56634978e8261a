using System.Numerics;
using WhichPopup = Gridwise.Ui.Popups.PopupController.WhichPopup;

namespace Gridwise.AppFrame;

/// <summary>Popups that depend on the magazine: its wallet, puzzles and events.</summary>
public static class MagazinePopups
{
    extension(PopupController popups)
    {
        /// <summary>Shows the daily reward, which the save already has as uncollected.</summary>
        public Popup ShowNewDay(int days, int coins, int tokens, int max_days)
        {
            popups.Panel<DailyRewardGW>(WhichPopup.DailyReward)?.SetStreak(days, max_days);
            return popups.Display(
                new Popup(WhichPopup.DailyReward)
                {
                    reward_AmountCoin = coins,
                    reward_AmountToken = tokens,
                    reward_autoTrigger = false,
                },
                PopupController.Fanfare,
                0.25f
            );
        }

        /// <summary>Offers to unlock a puzzle for tokens. Then asks for the difficulty, if the player can choose it.</summary>
        /// <param name="tokensRequired">How many tokens the player is missing.</param>
        /// <param name="thumbnail">The puzzle's miniature; "uv" is the part to show.</param>
        /// <param name="sponsored">The format of the advert that opens it instead of tokens, or null.</param>
        public Popup ShowUnlockPuzzle(
            int tokens,
            int tokensRequired,
            PuzzleType type,
            int subType,
            int puzzleID,
            bool allowDifficulty,
            Texture? thumbnail,
            Vector4 uv,
            AdFormat? sponsored = null
        )
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel)
                panel.SponsoredBy = sponsored;
            return popups.ShowPuzzle(WhichPopup.PayForPuzzle, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);
        }

        /// <summary>Shows in the unlock popup which event has a piece in this puzzle.</summary>
        public void ShowingEvent(PuzzleType? type, int puzzleID)
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is not { } panel)
                return;
            var (held, piece) = PuzzleEvents.OpenPieces.FirstOrDefault(open => type is { } kind && open.Piece.IsOn(kind, puzzleID));
            panel.ShowingEvent(held, piece);
        }

        /// <summary>Asks only for the difficulty.</summary>
        public Popup ShowPuzzleDifficulty(PuzzleType type, int subType, int puzzleID)
        {
            if (popups.Panel<PayForPuzzle>(WhichPopup.PayForPuzzle) is { } panel)
                (panel.Purchased, panel.TokensRequired, panel.SponsoredBy) = (true, 0, null);
            return popups.Display(
                new Popup(WhichPopup.PayForPuzzle)
                {
                    puzzleType = type,
                    puzzleSubType = subType,
                    puzzleID = puzzleID,
                }
            );
        }

        /// <summary>Offers to play a solved puzzle again.</summary>
        public Popup ShowPlayAgain(
            int tokens,
            int tokensRequired,
            PuzzleType type,
            int subType,
            int puzzleID,
            bool allowDifficulty,
            Texture? thumbnail,
            Vector4 uv
        ) => popups.ShowPuzzle(WhichPopup.PuzzleCompletedPlayAgain, tokens, tokensRequired, type, subType, puzzleID, allowDifficulty, thumbnail, uv);

        /// <summary>Welcomes the player to an event that has begun.</summary>
        public Popup ShowEvent_WelcomePhrase(string title, string welcome, string instructions, string remaining)
        {
            popups.Panel<Popup_WelcomePhrase>(WhichPopup.Event_WelcomePhrase)?.Setup(title, welcome, instructions, remaining);
            return popups.Display(new Popup(WhichPopup.Event_WelcomePhrase), PopupController.Fanfare);
        }

        /// <summary>Tells the player that a newer version is available.</summary>
        public Popup ShowNewerVersion(string latest)
        {
            if (popups.Panel<SmallQuestion>(WhichPopup.NewerVersion) is { } panel)
                panel.Sentence.Value = StringTable.Get("prompt_for_update_message", latest, App.version);
            return popups.Display(new Popup(WhichPopup.NewerVersion), PopupController.Knock);
        }

        /// <summary>Asks whether to replace this computer's save with the server's copy.</summary>
        /// <param name="copy">Describes the copy.</param>
        public Popup ShowCloudRestore(string copy)
        {
            if (popups.Panel<YesNo>(WhichPopup.CloudConfirmRestore) is { } panel)
                panel.Copy = copy;
            return popups.Display(new Popup(WhichPopup.CloudConfirmRestore), PopupController.Fanfare);
        }

        /// <summary>Celebrates a new level.</summary>
        public Popup ShowAwardReceived(AchievementAward award)
        {
            popups.Panel<AchievementEarned>(WhichPopup.AwardReceived)?.SetAward(award);
            return popups.Display(new Popup(WhichPopup.AwardReceived), PopupController.Fanfare);
        }

        private Popup ShowPuzzle(
            WhichPopup which,
            int tokens,
            int tokensRequired,
            PuzzleType type,
            int subType,
            int puzzleID,
            bool allowDifficulty,
            Texture? thumbnail,
            Vector4 uv
        )
        {
            if (popups.Panel<PuzzlePopup>(which) is { } panel)
            {
                (panel.Purchased, panel.TokensRequired, panel.AllowDifficulty) = (false, tokensRequired, allowDifficulty);
                panel.SetupPuzzleImage(thumbnail, uv);
            }
            return popups.Display(
                new Popup(which)
                {
                    cost = tokens,
                    puzzleType = type,
                    puzzleSubType = subType,
                    puzzleID = puzzleID,
                }
            );
        }
    }

    extension(PopupController)
    {
        /// <summary>Credits a popup's reward. The callback is called when the last coin has arrived.</summary>
        public static void triggerRewards2(Popup popup, Action? completed, Node? fromCoins, Node? fromTokens)
        {
            if (popup.reward_AmountCoin > 0)
                GameSaveManager.add_Coins(popup.reward_AmountCoin, fromCoins ?? popup.popupHandler?.Node);
            if (popup.reward_AmountToken > 0)
                GameSaveManager.add_Tokens(popup.reward_AmountToken, fromTokens ?? popup.popupHandler?.Node);
            if (completed is not null)
                RewardController.OnCompleted(completed);
        }
    }
}
