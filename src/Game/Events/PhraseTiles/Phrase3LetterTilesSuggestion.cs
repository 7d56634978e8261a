using System.Collections;
using System.Numerics;

namespace Gridwise.Events.PhraseTiles;

/// <summary>The card of an event with a fact in tiles.</summary>
public sealed class Phrase3LetterTilesSuggestion : EventCard
{
    private const float LandTime = 0.9f;
    private const float LookTime = 0.6f;
    private const float FarSize = 5;
    private const float NearSize = 1.2f;

    /// <summary>The new tile, which flies to the others. Set by the scene.</summary>
    public Phrase3Letters revealTile { get; set; } = null!;

    /// <summary>Shows the event as it was before this tile was won.</summary>
    public void SetRevealLetters(EventPiece piece)
    {
        revealTile.Show(Event, piece);
        AwaitPiece();
    }

    /// <summary>Lets the new tile land, and then counts it.</summary>
    public void DoRevealAnimation(Action completed) => Run(Land(completed));

    protected override void ShowPieces()
    {
        var held = (PhraseWordsPlayableEvent)Event;
        var won = PieceIsComing ? 1 : 0;
        Lines.Value =
            $"{StringTable.Get("event_solved", held.GetPercentageCompleted())}\n{StringTable.Count("event_waiting", held.TilesWaitingToBePlaced.Count - won)}";
    }

    private IEnumerator Land(Action completed)
    {
        // Don't clip at the card's edge, as the tile comes from outside.
        Node.Get<Mask>()!.Enabled = false;
        revealTile.Node.Active = true;
        yield return Animations.Steps(LandTime, share => revealTile.Rect.Scale = new Vector2(float.Lerp(FarSize, NearSize, Curve.Landing.At(share))));
        Sfx.Play("SelectWord");
        PieceHasCome();
        yield return Wait.Seconds(LookTime);
        completed();
    }
}
