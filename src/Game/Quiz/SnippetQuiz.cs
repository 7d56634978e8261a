using System.Collections;

namespace Gridwise.Quiz;

/// <summary>The base of the small quizzes that open over a page. It opens and closes them, and tells the page when one is solved.</summary>
public abstract class SnippetQuiz : Component
{
    private bool ending;

    // Set by the scene.
    public CanvasGroup Panel { get; set; } = null!;
    public Tween Sheet { get; set; } = null!;
    public Tween Backdrop { get; set; } = null!;

    /// <summary>Whether the player can still answer.</summary>
    protected bool IsPlaying => Node.ActiveInTree && Panel.Interactable;

    /// <summary>Closes the quiz. If it is already solved, skips the rest of the animation.</summary>
    public void Clicked_Close()
    {
        Hurry();
        if (!IsPlaying)
            return;
        Sfx.Play("ButtonBack");
        Node.Active = false;
        DailyPageScreen.instance?.SnippetUIClosed();
    }

    /// <summary>Whether a click outside may close the quiz. Not if the player could lose letters already placed.</summary>
    public virtual bool CanBeLeft => !IsPlaying;

    /// <summary>Skips the rest of the animation if the quiz is solved. Called for a click on the sheet.</summary>
    public void Hurry()
    {
        if (!Node.ActiveInTree || IsPlaying || ending)
            return;
        StopRoutines();
        Run(End());
    }

    /// <summary>Closes the quiz together with its page. A solved quiz counts, even if its animation hasn't ended.</summary>
    public void Leave()
    {
        StopRoutines();
        if (!Panel.Interactable && !ending)
            DailyPageScreen.instance?.CompletedSnippet();
        Node.Active = false;
    }

    protected void Open()
    {
        Node.Active = true;
        StopRoutines();
        ending = false;
        Panel.Interactable = true;
        Sheet.Set(false);
        Sheet.Open();
        Backdrop.Set(false);
        Backdrop.Open();
        Layers.Show(LayerKind.Question, this, () => Node.Active, Clicked_Close);
        Sfx.Play("PopupOn");
    }

    /// <summary>Disables input, and closes the quiz after the player has seen the solution.</summary>
    protected void CompleteAfter(float seconds)
    {
        Panel.Interactable = false;
        Run(Wait());

        IEnumerator Wait()
        {
            yield return Engine.Wait.Seconds(seconds);
            yield return End();
        }
    }

    protected override void OnFrame()
    {
        if (!IsPlaying)
            return;
        foreach (var letter in World.Input.Typed)
            if (IsPlaying)
                Typed(char.ToUpperInvariant(letter));
        if (World.Input.WasPressed(Key.Backspace))
            TakeBack();
    }

    /// <summary>Called when a character was typed.</summary>
    protected abstract void Typed(char character);

    /// <summary>Removes the last letter.</summary>
    protected virtual void TakeBack() { }

    private IEnumerator End()
    {
        ending = true;
        Sheet.Close();
        Backdrop.Close();
        DailyPageScreen.instance?.CompletedSnippet();
        yield return Wait.Seconds(0.5f);
        Node.Active = false;
    }
}
