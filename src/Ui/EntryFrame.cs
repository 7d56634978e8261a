namespace Gridwise.Ui;

/// <summary>The frame of a text field: blue while the player is writing, red while the note below shows an error.</summary>
public sealed class EntryFrame : Component, IFocusChanged
{
    private static readonly Color Quiet = Color.Bytes(120, 132, 160);

    private bool inUse;
    private bool isWrong;

    public required Panel Paper { get; init; }
    public required InputField Field { get; init; }
    public required Text Note { get; init; }

    public void ShowNote(string words, bool wrong = false)
    {
        (Note.Value, Note.Color, isWrong) = (words, wrong ? Theme.Wrong : Theme.OnActionPale, wrong);
        ShowFrame();
    }

    public void OnKeyboardFocusChanged(bool focused)
    {
        inUse = focused;
        ShowFrame();
    }

    protected override void OnCreated() => ShowFrame();

    private void ShowFrame() =>
        Paper.Border =
            isWrong ? Theme.Wrong
            : inUse ? Theme.Action
            : Quiet;
}
