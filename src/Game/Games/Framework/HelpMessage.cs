using System.Numerics;

namespace Gridwise.Games.Framework;

/// <summary>Explains a paid helper when it is first pressed in a kind of puzzle. Once the player has agreed, a press helps at once.</summary>
public sealed class HelpMessage : Component
{
    private const float Width = 760, Height = 284, Gap = 36, DoubleClick = 0.4f;

    private double lastHelp = double.MinValue;

    // Set by the scene.
    public ToolTipPopup Bubble { get; set; } = null!;
    public PuzzleRenderer? Game { get; set; }
    public Action GameFunction { get; set; } = () => { };

    /// <summary>The name its words go by.</summary>
    public string Helper { get; set; } = "";

    /// <summary>The kind in play: each asks for itself, since each has its own price and helps in its own way.</summary>
    private PuzzleType Kind => Game is null ? PuzzleType.Undefined : PuzzleKinds.CountsAs(Game.puzzleType);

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

    /// <summary>Who plays on has read it, or doesn't want it: it lies over the keys.</summary>
    protected override void OnFrame()
    {
        if (!IsExplaining || Bubble.Message.Value != Words) return;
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
        var middle = Node.Centre.X;
        var left = Math.Clamp(middle - Width / 2, Theme.Margin, World.Width - Theme.Margin - Width);
        var top = World.Height - Rect.ToCanvas(Rect.LocalMax).Y - Gap - Height;
        Bubble.Show(new Vector2(left, top), new Vector2(Width, Height), ToolTipPopup.ArrowLocation.Bottom, middle - left - Width / 2, Words);
        Bubble.ShowButton(true, StringTable.Get("Puzzle_helper.use"), callFunction);
        Layers.Show(LayerKind.Panel, Bubble, () => IsExplaining, HideMessage);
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
