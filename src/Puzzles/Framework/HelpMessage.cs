using System.Numerics;

namespace Gridwise.Puzzles.Framework;

/// <summary>Explains a paid helper when it is first pressed in a kind of puzzle. Once the player has agreed, a press helps at once.</summary>
public sealed class HelpMessage : Component
{
    private const float Gap = 36, DoubleClick = 0.4f;

    private static readonly Vector2 Size = new(760, 284);

    private double lastHelp = double.MinValue;

    /// <summary>Lies on the desk's column.</summary>
    public required ToolTipPopup Bubble { get; init; }

    public required PuzzleRenderer Game { get; init; }

    public required Action GameFunction { get; init; }

    /// <summary>The name its words go by.</summary>
    public required string Helper { get; init; }

    /// <summary>The kind in play: each asks for itself, since each has its own price and helps in its own way.</summary>
    private PuzzleType Kind => Kinds.CountsAs(Game.puzzleType);

    private string Key => $"helper.{Kind}.{Helper}";

    /// <summary>The bubble is there, whichever helper it speaks of.</summary>
    public bool IsExplaining => Bubble is { MessageBox.Active: true, Fade.IsOpen: true };

    private string Words => StringTable.Of(Kind, Helper + ".help");

    public void Clicked()
    {
        var showing = Bubble.MessageBox.Active;
        if (World.Preferences.GetInt(Key) > 0) Help();
        else if (showing && Bubble.Message.Value == Words)
        {
            Sfx.Play("ButtonBack");
            Bubble.Hide();
        }
        else ShowMessage();
    }

    public void HideMessage() => Bubble.Hide();

    /// <summary>Closes the message once the player plays on: it covers the keys.</summary>
    protected override void OnFrame()
    {
        if (!IsExplaining || Bubble.Message.Value != Words) return;
        // The window may turn under it.
        var (corner, tip) = FindPlace();
        Bubble.Place(corner, Size, tip);
        var canHelp = Get<Button>()?.Interactable != false;
        var playsOn = World.Input.HasKeys && !World.Input.WasPressed(Engine.Key.Escape);
        if (!canHelp || playsOn || World.Input.Pointers.Any(pointer => pointer.WasPressed && IsBeside(World.Pointers.Hit(pointer.Position)))) HideMessage();

        bool IsBeside(Node? pressed) => pressed?.GetAbove<ToolTipPopup>() != Bubble && pressed?.GetAbove<HelpMessage>() is null;
    }

    /// <summary>A game that is left takes its messages with it.</summary>
    protected override void OnDisabled() => Bubble.Kill();

    private void ShowMessage()
    {
        Sfx.Play("ButtonForward");
        var (corner, tip) = FindPlace();
        Bubble.Show(corner, Size, ToolTipPopup.ArrowLocation.Bottom, tip, Words);
        Bubble.ShowButton(true, StringTable.Get("Puzzle_helper.use"), callFunction);
        Layers.Show(LayerKind.Panel, Bubble, () => IsExplaining, HideMessage);
    }

    /// <summary>Above the button, within the page or the column.</summary>
    private (Vector2 Corner, float Tip) FindPlace()
    {
        var button = Bubble.Rect.ToDrawing(Rect.ToCanvas(new Vector2(Rect.LocalCentre.X, Rect.LocalMax.Y)));
        var (from, to) = WideSheet.IsShown ? (WideDesk.ColumnLeft, WideDesk.ColumnLeft + WideDesk.ColumnWidth) : (Theme.Margin, World.Width - Theme.Margin);
        var left = Math.Clamp(button.X - Size.X / 2, from, to - Size.X);
        return (new Vector2(left, button.Y - Gap - Size.Y), button.X - left - Size.X / 2);
    }

    private void callFunction()
    {
        World.Preferences.SetInt(Key, 1);
        Help();
    }

    /// <summary>A double click helps once, and costs as much.</summary>
    private void Help()
    {
        if (Clock.UnscaledNow - lastHelp < DoubleClick) return;
        lastHelp = Clock.UnscaledNow;
        Bubble.Hide();
        GameFunction();
    }
}
