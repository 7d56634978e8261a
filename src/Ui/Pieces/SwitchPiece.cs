namespace Gridwise.Ui.Pieces;

/// <summary>Creates a switch with a sliding knob.</summary>
public static class SwitchPiece
{
    public const float Width = 116;
    public const float Height = 64;

    private const float Knob = 52;

    public static SlidingToggle Build(Node parent, float left, float top)
    {
        var track = Lay.Area(parent, "Switch", left, top, Width, Height, Theme.Chosen, Height / 2);
        var disc = Lay.Area(track.Node, "Knob", Width - Knob - 6, 6, Knob, Knob, Theme.Paper, Knob / 2);
        disc.TakesHits = false;
        return track.Node.Add(
            new SlidingToggle
            {
                Target = track,
                Track = track,
                Knob = disc.Node,
            }
        );
    }
}
