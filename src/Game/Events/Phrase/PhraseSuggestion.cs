using System.Collections;
using System.Numerics;

namespace Gridwise.Events.Phrase;

/// <summary>The card of an event with a hidden phrase. It shows the letters or words revealed so far.</summary>
public sealed class PhraseSuggestion : EventCard
{
    private const float LandTime = 0.6f;
    private const float LookTime = 0.25f;
    private const float FarSize = 4;
    private const float NearSize = 1.6f;

    private string latest = "";

    // Set by the scene.
    public PhraseGraphic PhraseT { get; set; } = null!;

    /// <summary>A new word's small tile, which appears over the card first. Null for letters, which fly to their places.</summary>
    public PhraseWord? revealTile { get; set; }

    /// <summary>Shows the phrase without the new piece, until that flies in.</summary>
    public void Hold(string phrase)
    {
        PhraseT.Show(phrase);
        AwaitPiece();
    }

    /// <summary>Shows how the newest piece flies in.</summary>
    public void DoRevealAnimation(EventPiece piece, Action onDone)
    {
        Run(Land());

        IEnumerator Land()
        {
            if (revealTile is { } tile)
            {
                tile.Show(Event, piece);
                tile.Node.Active = true;
                yield return Animations.Steps(LandTime, share => tile.Rect.Scale = new Vector2(float.Lerp(FarSize, NearSize, Curve.Landing.At(share))));
                yield return Wait.Seconds(LookTime);
            }
            // The player may have skipped the animation.
            var time = PieceIsComing ? PhraseT.Reveal(latest) : 0;
            PieceHasCome();
            yield return Wait.Seconds(time);
            onDone();
        }
    }

    protected override void ShowPieces()
    {
        var phrase = ((HiddenPhraseEvent)Event).Phrase;
        if (phrase != latest)
            CloseInstructions();
        latest = phrase;
        if (PieceIsComing)
            return;
        revealTile?.Node.Active = false;
        PhraseT.Show(phrase);
    }
}
