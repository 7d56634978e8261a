using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Explains a paid helper when its button is first pressed in a kind of puzzle. After the player has agreed, the button works immediately.</summary>
public sealed class HelpMessage : Component
{
    private const float Gap = 36;

    private static readonly Vector2 Size = new(760, 284);

    private double lastPress = double.MinValue;

    /// <summary>The speech bubble, which is on the column's layer.</summary>
    public required ToolTipPopup Bubble { get; init; }

    public required PuzzleRenderer Game { get; init; }

    public required Action GameFunction { get; init; }

    /// <summary>The helper's name in the keys of its texts.</summary>
    public required string Helper { get; init; }

    /// <summary>The current kind of puzzle. Each kind has its own explanation, as the price and the help differ.</summary>
    private PuzzleType Kind => Kinds.CountsAs(Game.puzzleType);

    private string Key => $"helper.{Kind}.{Helper}";

    /// <summary>Whether the bubble is visible, for whichever helper.</summary>
    public bool IsExplaining => Bubble is { MessageBox.Active: true, Fade.IsOpen: true };

    private string Words => StringTable.Of(Kind, Helper + ".help");

    /// <summary>Ignores the second press of a double click, which would hide the message unread, or cost twice.
    /// The button's <see cref="Button.Toggles"/> would also ignore a third one, but while help is free, players press on and on.</summary>
    public void Clicked()
    {
        if (Clock.UnscaledNow - lastPress < InputState.SlowDoubleClick)
            return;
        lastPress = Clock.UnscaledNow;
        if (World.Preferences.GetInt(Key) > 0)
            Help();
        else if (!Bubble.MessageBox.Active || Bubble.Message.Value != Words)
            ShowMessage();
        else
        {
            Sfx.Play("ButtonBack");
            Bubble.Hide();
        }
    }

    public void HideMessage() => Bubble.Hide();

    /// <summary>Closes the message when the player continues to play, as it covers the keys.</summary>
    protected override void OnFrame()
    {
        if (!IsExplaining || Bubble.Message.Value != Words)
            return;
        // Update the position, as the window's shape may have changed.
        var (corner, tip) = FindPlace();
        Bubble.Place(corner, Size, tip);
        var canHelp = Get<Button>()?.Interactable != false;
        var playsOn = World.Input.HasKeys && !World.Input.WasPressed(Engine.Key.Escape);
        if (!canHelp || playsOn || World.Input.Pointers.Any(pointer => pointer.WasPressed && IsBeside(World.Pointers.Hit(pointer.Position))))
            HideMessage();

        bool IsBeside(Node? pressed) => pressed?.GetAbove<ToolTipPopup>() != Bubble && pressed?.GetAbove<HelpMessage>() is null;
    }

    /// <summary>Closes the message when the player leaves the game.</summary>
    protected override void OnDisabled() => Bubble.Kill();

    private void ShowMessage()
    {
        Sfx.Play("ButtonForward");
        var (corner, tip) = FindPlace();
        Bubble.Show(corner, Size, ToolTipPopup.ArrowLocation.Bottom, tip, Words);
        Bubble.ShowButton(true, StringTable.Get("Puzzle_helper.use"), callFunction);
        Layers.Show(LayerKind.Panel, Bubble, () => IsExplaining, HideMessage);
    }

    /// <summary>The position above the button, within the page or the column.</summary>
    private (Vector2 Corner, float Tip) FindPlace()
    {
        var button = Bubble.Rect.ToDrawing(Rect.ToCanvas(new Vector2(Rect.LocalCentre.X, Rect.LocalMax.Y)));
        var (from, to) = WideSheet.IsShown ? (WideDesk.ColumnLeft, WideDesk.ColumnLeft + WideDesk.ColumnWidth) : (Theme.Margin, World.Width - Theme.Margin);
        var left = Math.Clamp(button.X - Size.X / 2, from, to - Size.X);
        return (new Vector2(left, button.Y - Gap - Size.Y), button.X - left - Size.X / 2);
    }

    private void callFunction()
    {
        Sfx.Play("ButtonBack");
        World.Preferences.SetInt(Key, 1);
        Help();
    }

    private void Help()
    {
        Bubble.Hide();
        GameFunction();
    }
}
