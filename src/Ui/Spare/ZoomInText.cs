using System.Collections;
using System.Numerics;

namespace Gridwise.Ui.Spare;

/// <summary>Animates the scale, rotation and opacity of a single letter in a text.</summary>
public sealed class ZoomInText : Component
{
    private Routine? running;

    public Curve Flow { get; set; } = Curve.Smooth;
    public Vector2 StartScale { get; set; } = Vector2.One;
    public Vector2 EndScale { get; set; } = Vector2.One;

    /// <summary>In degrees.</summary>
    public float StartAngle { get; set; }
    public float EndAngle { get; set; }
    public float StartAlpha { get; set; }
    public float EndAlpha { get; set; } = 1;

    /// <summary>The animation's initial time. If negative, the letter waits first.</summary>
    public float CharacterDelay { get; set; }
    public float CharacterDuration { get; set; } = 1;

    /// <summary>The index of the letter.</summary>
    public int AnimateCharacterIndex { get; set; }

    public bool IsAnimating => running is { Done: false };

    /// <summary>Starts the animation. False if the text has no such letter. An earlier animation is stopped without calling its function.</summary>
    public bool StartAnimation(Action? completed = null)
    {
        running?.Stop();
        if (Get<Text>() is not { } text || AnimateCharacterIndex < 0 || AnimateCharacterIndex >= text.CharacterCount)
            return false;
        running = Run(Zoom(text, AnimateCharacterIndex, completed));
        return true;
    }

    private IEnumerator Zoom(Text text, int index, Action? completed)
    {
        for (var time = CharacterDelay; time < CharacterDuration; time += Clock.FrameTime)
        {
            Show(Math.Max(0, time / CharacterDuration));
            yield return null;
        }
        Show(1);
        completed?.Invoke();

        void Show(float share)
        {
            share = Math.Clamp(Flow.At(share), 0, 1);
            text.SetLook(
                index,
                new CharacterLook
                {
                    Scale = Vector2.Lerp(StartScale, EndScale, share),
                    Rotation = float.Lerp(StartAngle, EndAngle, share),
                    Alpha = float.Lerp(StartAlpha, EndAlpha, share),
                }
            );
        }
    }
}
