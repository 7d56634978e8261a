namespace Gridwise.PlayerServices;

/// <summary>The sheet of a survey, with a question a page. An invitation may come before them, also one to an offer elsewhere; after them stands what they have paid.</summary>
public sealed class SurveySheet : NamedPopup<SurveySheet>
{
    private const int Invitation = -1;

    /// <summary>In seconds, for the eye to see what was chosen.</summary>
    private const float TurnsAfter = 0.3f;

    private string[] answers = [];

    // Set by the scene.
    /// <summary>Prints the page anew.</summary>
    public Action Print { get; set; } = static () => { };

    /// <summary>Where the player writes; null on a page without a line.</summary>
    public InputField? Field { get; set; }

    /// <summary>It stays as it was when it was opened, whatever the publisher does meanwhile.</summary>
    public PublishedOffer Offer { get; private set; } = null!;

    public int Page { get; private set; }

    public bool IsInvitation => Page == Invitation;

    /// <summary>The question of this page; null before the first and after the last.</summary>
    public PublishedOffer.Question? Question => Offer.Questions.ElementAtOrDefault(Page);

    public bool IsLast => Page == Offer.Questions.Count - 1;

    /// <summary>What the player has answered on this page so far.</summary>
    public string Answer => answers[Page];

    /// <summary>The answers have paid just now.</summary>
    public bool HasPaid { get; private set; }

    public Popup Show(PublishedOffer survey) => Open(survey, 0);

    /// <summary>Tells what an offer is about before it begins.</summary>
    public Popup Invite(PublishedOffer offer) => Open(offer, Invitation);

    public override void Setup(Popup popup)
    {
        if (Offer.IsSurvey) TR.Note("Survey wall opened");
    }

    public override void Delete(Popup popup)
    {
        // Whoever leaves right after a choice sends nothing.
        StopTimer(NextPressed);
        if (Offer.IsSurvey) TR.Note("Survey wall closed");
    }

    public override void TotallyVisible() => World.Focus.Current = Field?.Node;

    /// <summary>Escape does what the left button does.</summary>
    public override void GoBack()
    {
        if (Question is null) Close(PopupButton.Cancel);
        else BackPressed();
    }

    public void BackPressed()
    {
        if (Page > 0) TurnTo(Page - 1);
        else Close(PopupButton.Cancel);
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
        if (Question is null || !popup.IsOpen) return;
        // The pay is in the purse before the thanks show.
        if (IsLast) HasPaid = TR.Complete(Offer, Offer.Questions.Zip(answers).Where(static pair => !string.IsNullOrWhiteSpace(pair.Second)).ToDictionary(static pair => pair.First.Ask, static pair => pair.Second.Trim()));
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
        if (Node.ActiveInTree) TotallyVisible();
    }
}
