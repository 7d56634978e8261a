namespace Gridwise.PlayerServices;

/// <summary>Shows a survey, one question per page. It may begin with an invitation and ends with the reward. Also shows invitations to other offers.</summary>
public sealed class SurveySheet : NamedPopup<SurveySheet>
{
    private const int Invitation = -1;

    /// <summary>Seconds before the next page, so that the player sees the chosen answer.</summary>
    private const float TurnsAfter = 0.3f;

    private string[] answers = [];

    // Set by the scene.
    /// <summary>Builds the current page.</summary>
    public Action Print { get; set; } = static () => { };

    /// <summary>The input field; null on a page without one.</summary>
    public InputField? Field { get; set; }

    /// <summary>The offer as it was when the popup opened, even if the publisher changes it meanwhile.</summary>
    public PublishedOffer Offer { get; private set; } = null!;

    public int Page { get; private set; }

    public bool IsInvitation => Page == Invitation;

    /// <summary>The question on this page; null on the invitation and on the last page.</summary>
    public PublishedOffer.Question? Question => Offer.Questions.ElementAtOrDefault(Page);

    public bool IsLast => Page == Offer.Questions.Count - 1;

    /// <summary>The player's answer on this page so far.</summary>
    public string Answer => answers[Page];

    /// <summary>Whether the player has just been rewarded for the answers.</summary>
    public bool HasPaid { get; private set; }

    public Popup Show(PublishedOffer survey) => Open(survey, 0);

    /// <summary>Shows the invitation to an offer.</summary>
    public Popup Invite(PublishedOffer offer) => Open(offer, Invitation);

    public override void Setup(Popup popup)
    {
        if (Offer.IsSurvey)
            TR.Opened();
    }

    public override void Delete(Popup popup)
    {
        // If the player leaves right after choosing the last answer, nothing is sent.
        StopTimer(NextPressed);
        if (Offer.IsSurvey)
            TR.Closed();
    }

    public override void TotallyVisible() => World.Focus.Current = Field?.Node;

    /// <summary>Escape does the same as the left button.</summary>
    public override void GoBack()
    {
        if (Question is null)
            Close(PopupButton.Cancel);
        else
            BackPressed();
    }

    public void BackPressed()
    {
        if (Page > 0)
            TurnTo(Page - 1);
        else
            Close(PopupButton.Cancel);
    }

    public void ClosePressed() => Close(PopupButton.Continue);

    public void InvitationTaken()
    {
        if (Offer.IsSurvey)
        {
            TurnTo(0);
            return;
        }
        Close(PopupButton.Yes);
        TJ.ShowPlacement(Offer);
    }

    public void AnswerPressed(string answer)
    {
        answers[Page] = answer;
        Print();
        CallLater(NextPressed, TurnsAfter);
    }

    public void AnswerWritten(string answer) => answers[Page] = answer;

    public void NextPressed()
    {
        if (Question is null || !popup.IsOpen)
            return;
        // The reward is credited before the thanks are shown.
        if (IsLast)
            HasPaid = TR.Complete(
                Offer,
                Offer
                    .Questions.Zip(answers)
                    .Where(static pair => !string.IsNullOrWhiteSpace(pair.Second))
                    .ToDictionary(static pair => pair.First.Ask, static pair => pair.Second.Trim())
            );
        TurnTo(Page + 1);
    }

    private Popup Open(PublishedOffer offer, int page)
    {
        (Offer, answers, HasPaid) = (offer, [.. offer.Questions.Select(static _ => "")], false);
        TurnTo(page);
        return PopupController.Instance!.ShowCustomPopup(this);
    }

    private void TurnTo(int page)
    {
        StopTimer(NextPressed);
        Page = page;
        Print();
        if (Node.ActiveInTree)
            TotallyVisible();
    }
}
