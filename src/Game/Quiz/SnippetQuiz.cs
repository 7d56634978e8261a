using System.Collections;

namespace Gridwise.Quiz;

/// <summary>A small quiz that opens over the page, and what all of them do alike: open, close, and tell the page that it was solved.</summary>
public abstract class SnippetQuiz : Component
{
    private bool ending;

    // Set by the scene.
    public CanvasGroup Panel { get; set; } = null!;
    public Tween Sheet { get; set; } = null!;
    public Tween Backdrop { get; set; } = null!;

    /// <summary>Whether the player can still do something here.</summary>
    protected bool IsPlaying => Node.ActiveInTree && Panel.Interactable;

    /// <summary>Leaves without solving it, or hurries a solved one along.</summary>
    public void Clicked_Close()
    {
        Hurry();
        if (!IsPlaying) return;
        Sfx.Play("ButtonBack");
        Node.Active = false;
        DailyPageScreen.instance?.SnippetUIClosed();
    }

    /// <summary>Whether a click beside it may close it: not where letters have been laid.</summary>
    public virtual bool CanBeLeft => !IsPlaying;

    /// <summary>A press on the sheet, which hurries a solved quiz along.</summary>
    public void Hurry()
    {
        if (!Node.ActiveInTree || IsPlaying || ending) return;
        StopRoutines();
        Run(End());
    }

    /// <summary>Goes with its page. What was solved counts there, though its solution wasn't looked at to the end.</summary>
    public void Leave()
    {
        StopRoutines();
        if (!Panel.Interactable && !ending) DailyPageScreen.instance?.CompletedSnippet();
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

    /// <summary>Takes no more input, and goes once the solution has been seen.</summary>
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
        if (!IsPlaying) return;
        foreach (var letter in World.Input.Typed)
            if (IsPlaying) Typed(char.ToUpperInvariant(letter));
        if (World.Input.WasPressed(Key.Backspace)) TakeBack();
    }

    /// <summary>A character was typed.</summary>
    protected abstract void Typed(char character);

    /// <summary>Takes the last letter back.</summary>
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
