using System.Collections;

namespace Gridwise.Adverts;

/// <summary>Shows full-screen adverts. They end by themselves, and the player can close them at any time.</summary>
public sealed class VelmoraRewardedVideo : Component
{
    /// <summary>Longer frames don't count fully as watched time, for example after the computer was asleep.</summary>
    private const float LongestFrame = 0.1f;

    /// <summary>Seconds until an advert without a reward closes by itself.</summary>
    private const float LongestStay = 30;

    private static readonly LiveComponent<VelmoraRewardedVideo> Live = new();

    private LoadedAdvert? advert;
    private Action<ShowEnd>? completedHandler;
    private float elapsed;
    private float length;

    public static VelmoraRewardedVideo? Instance => Live.Value;

    public required Tween Opening { get; init; }
    public required CanvasGroup Group { get; init; }

    /// <summary>The progress and the reward; for an advert without a reward, a label is shown instead.</summary>
    public required Node Progress { get; init; }
    public required Node Mark { get; init; }
    public required Ring ProgressDisc { get; init; }
    public required Icon Sign { get; init; }
    public required Text Words { get; init; }
    public required OwnShow Show { get; init; }
    public required AdvertSheet Sheet { get; init; }

    public bool IsPlaying => completedHandler is not null;

    /// <summary>Whether one of the magazine's own adverts is showing.</summary>
    public bool ShowsOwn => IsPlaying && Show.Node.Active;

    /// <summary>Shows an advert until its time is over or the player closes it. Its pictures are disposed of then.</summary>
    /// <param name="prize">The reward, or null.</param>
    /// <param name="action">Called once, in the frame in which the advert ends.</param>
    public void Play(LoadedAdvert shown, Prize? prize, Action<ShowEnd> action)
    {
        Rest();
        (advert, completedHandler, elapsed) = (shown, action, 0);
        length = prize is null ? LongestStay : OwnShow.Length;
        (Sign.Picture, Words.Value) = (prize?.Sign ?? "", prize?.Words ?? "");
        (Progress.Active, Mark.Active) = (prize is not null, prize is null);
        Node.Active = Group.BlocksHits = true;
        Opening.Set(false);
        Opening.Open();
        // An advert that comes by itself mustn't take a click or Escape that was meant for the page.
        Group.Interactable = prize is not null;
        Layers.Show(LayerKind.Question, this, () => IsPlaying, GoBack);
        Show.Node.Active = shown.Advert.Published is null;
        Sheet.Node.Active = !Show.Node.Active;
        if (Sheet.Node.Active)
            Sheet.Show(shown);
        else
            Show.Begin(shown, prize);
        ShowTime();
    }

    public void Clicked_Close() => End(ShowEnd.Left);

    public void Clicked_Look()
    {
        var offer = advert?.Advert.Offer;
        End(ShowEnd.Followed);
        if (offer is not null)
            ScreenTransitions.instance?.Run(LeadTo(offer));
    }

    protected override void OnCreated()
    {
        Live.Value = this;
        Opening.OpenDone += () => Group.Interactable = true;
        Opening.CloseDone += Rest;
        Node.Active = false;
    }

    protected override void OnFrame()
    {
        if (!IsPlaying)
            return;
        elapsed += Math.Min(LongestFrame, Clock.UnscaledFrameTime);
        if (elapsed >= length)
            End(ShowEnd.Seen);
        else
            ShowTime();
    }

    private void GoBack()
    {
        if (Group.Interactable)
            Clicked_Close();
    }

    private void ShowTime()
    {
        if (Progress.Active)
            ProgressDisc.SetProgress(elapsed / length, Theme.Done, Color.White.Fade(0.2f));
        if (Show.Node.Active)
            Show.ShowAt(elapsed);
    }

    private void End(ShowEnd end)
    {
        if (completedHandler is not { } handler)
            return;
        completedHandler = null;
        // The next click is for the screen below.
        Group.BlocksHits = false;
        Opening.Close();
        handler(end);
    }

    private void Rest()
    {
        Node.Active = false;
        Show.Clear();
        Sheet.Clear();
        advert?.Dispose();
        advert = null;
    }

    /// <summary>Closes what the player was doing, and then opens what was advertised.</summary>
    private static IEnumerator LeadTo(MoreGameOffer.Offer offer)
    {
        PopupController.Instance?.HideCurrentPopup();
        CurrencyPanel.instance?.Close();
        if (GameState.currentState == GameState.STATE.ShowingPuzzle)
        {
            ScreenTransitions.instance?.HideGame(0);
            yield return Wait.While(static () => GameState.currentState == GameState.STATE.ShowingPuzzle);
        }
        yield return Wait.Until(static () => Layers.PlayerIsFree);
        // Don't interrupt a puzzle that the player has opened meanwhile.
        if (GameState.currentState != GameState.STATE.ShowingPuzzle)
            offer.Open();
    }
}
