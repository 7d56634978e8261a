namespace Gridwise.Ui.Popups;

/// <summary>Asks whether the player likes the magazine, with stars that appear one after the other.</summary>
public sealed class AskReview : SmallQuestion
{
    private const float Between = 0.2f;

    // Set by the scene.
    public IReadOnlyList<cwAnimator> animateStars { get; set; } = [];

    public override void Setup(Popup popup)
    {
        for (var star = 0; star < animateStars.Count; star++)
        {
            animateStars[star].SetToStart();
            animateStars[star].Open(star * Between);
        }
    }

    public override void Closing()
    {
        foreach (var star in animateStars)
            star.Stop();
    }
}
