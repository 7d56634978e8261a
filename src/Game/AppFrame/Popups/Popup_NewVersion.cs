/*
 * Leafs through the pages of news and pays an optional reward exactly once per showing. Setup
 * opens the first page and remembers the popup if it carries a reward; Turn then moves one page at
 * a time, and Next closes the popup on the last. The reward is credited by GiveReward, or by
 * Delete when the controller removes the popup, whichever comes first.
 */
using System.Collections;

namespace Gridwise.AppFrame;

/// <summary>Shows what is new in this version, page by page.</summary>
public sealed class Popup_NewVersion : PopupHandler
{
    private const float SlideTime = 0.3f;

    /// <summary>
    /// The popup whose reward is still owed; null if it had none or has been paid.
    /// </summary>
    private Popup? unpaid;

    // Set by the scene.
    public IReadOnlyList<Node> Pages { get; set; } = [];
    public PageDots Dots { get; set; } = null!;
    public Button Button_Previous { get; set; } = null!;
    public Button Button_Next { get; set; } = null!;
    public Text ButtonText_Next { get; set; } = null!;

    /// <summary>The button that collects the reward.</summary>
    public Node rewardContainer { get; set; } = null!;
    public Text Coins { get; set; } = null!;
    public Text Tokens { get; set; } = null!;
    public Node coinRT { get; set; } = null!;
    public Node tokenRT { get; set; } = null!;

    public override void Setup(Popup popup)
    {
        Dots.SetPage(1);
        for (var page = 0; page < Pages.Count; page++)
        {
            Pages[page].Active = page == 0;
            // A slide leaves the old page a full width aside, so without this the first page would
            // reopen out of view.
            Pages[page].Rect.Shift = default;
        }
        unpaid = popup.reward_AmountCoin + popup.reward_AmountToken > 0 ? popup : null;
        rewardContainer.Active = unpaid is not null;
        (Coins.Node.Active, Tokens.Node.Active) = (coinRT.Active, tokenRT.Active) = (popup.reward_AmountCoin > 0, popup.reward_AmountToken > 0);
        (Coins.Value, Tokens.Value) = (Numbers.Grouped(popup.reward_AmountCoin), Numbers.Grouped(popup.reward_AmountToken));
        UpdateButtons();
    }

    /// <summary>Credits the reward even if the player hasn't collected it.</summary>
    public override void Delete(Popup popup) => GiveReward();

    /// <summary>Credits the reward once, and saves at once.</summary>
    public void GiveReward()
    {
        if (unpaid is not { } popup)
            return;
        // Cleared before crediting, so that the later call from Delete finds nothing to pay.
        unpaid = null;
        PopupController.triggerRewards2(popup, () => rewardContainer.Active = false, coinRT, tokenRT);
        GameSaveManager.instance?.ForceSave();
    }

    public void Clicked_Next()
    {
        if (Dots.IsNext)
            Turn(1);
        else
            Clicked_Close();
    }

    public void Clicked_Previous()
    {
        if (Dots.IsPrevious)
            Turn(-1);
    }

    public void Clicked_Close() => Close(PopupButton.Continue);

    private void UpdateButtons()
    {
        Button_Previous.Interactable = Dots.IsPrevious;
        Button_Next.Interactable = true;
        ButtonText_Next.Value = StringTable.Get(Dots.IsNext ? "button_next" : "button_continue");
    }

    /// <summary>Slides to the next or previous page. The buttons are disabled meanwhile.</summary>
    private void Turn(int side)
    {
        Sfx.Play("SelectPuzzle");
        // Dots count from 1, Pages from 0: going on from page 2, old is Pages[1] and now is
        // Pages[2].
        var old = Pages[Dots.CurrentPage - 1];
        Dots.SetPage(Dots.CurrentPage + side);
        var now = Pages[Dots.CurrentPage - 1];
        // A click during the slide would start a second one on the same pages.
        Button_Previous.Interactable = Button_Next.Interactable = false;
        Run(Slide());

        IEnumerator Slide()
        {
            now.Active = true;
            yield return Animations.Steps(SlideTime, share =>
            {
                // With side 1 and a width of 800, the new page starts at 800 and the old one
                // leaves towards -800; side -1 mirrors this.
                var way = side * Rect.Width;
                old.Rect.Shift = new(-way * Curve.Ease(share), 0);
                now.Rect.Shift = new(way * (1 - Curve.Ease(share)), 0);
            });
            old.Active = false;
            UpdateButtons();
        }
    }
}
