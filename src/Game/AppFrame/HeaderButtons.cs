namespace Gridwise.AppFrame;

/// <summary>The actions of the header's buttons that open other screens.</summary>
public static class HeaderButtons
{
    extension(Header header)
    {
        public void SettingsPressed()
        {
            header.HideMorePanel();
            Sfx.Play("SettingsButton");
            ScreenTransitions.instance?.settingsPanel?.Show();
        }

        public void ProfilePressed()
        {
            header.HideMorePanel();
            Sfx.Play("SettingsButton");
            ScreenTransitions.instance?.SigninManager?.Show();
        }

        public void NoticesPressed()
        {
            header.HideMorePanel();
            Sfx.Play("SettingsButton");
            ScreenTransitions.instance?.notices?.Show();
        }

        public void HelpPressed()
        {
            header.HideMorePanel();
            header.OfferHelp(false);
            Sfx.Play("SettingsButton");
            GetHelp.ShowFor(GameState.instance?.activeScreenName ?? "");
        }

        public void GuidePressed()
        {
            header.HideMorePanel();
            Sfx.Play("SettingsButton");
            GetHelp.ShowGuide();
        }

        public void GotoHUBPressed()
        {
            Sfx.Play("SettingsButton");
            if (GameState.currentState == GameState.STATE.ShowingHUB)
                ScreenTransitions.instance?.screen_HUB?.HUBButtonClicked();
            else if (Tutorial.IsHUBBlocked())
                Tutorial.ShowHUBBlocked();
            else
            {
                header.FlashHUBButton(false);
                ScreenTransitions.instance?.ReturnToHUB();
            }
        }

        public void CloseGame() => ScreenTransitions.instance?.ClickedLeaveGame();
    }
}
