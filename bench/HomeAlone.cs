using Gridwise.Engine;

namespace Gridwise.Bench;

/// <summary>The home screen without any input. The only animation is the wobbling ring of one day.</summary>
internal sealed class HomeAlone : FrameBenchmark
{
    private static readonly Color Gold = Color.Bytes(244, 190, 66);

    private Ring today = null!;

    protected override void Build(World world)
    {
        var home = Node.Filling("Home");
        home.Add<Image>(image => image.Color = Color.Bytes(62, 92, 144));
        var month = Node.At("Month", home, 48, 856, 1440, 740);
        month.Add<Panel>(panel =>
        {
            panel.Radius = 36;
            panel.Gradient = Gradient.Down(Color.Bytes(40, 62, 106), Color.Bytes(48, 73, 121));
        });
        for (var day = 0; day < 31; day++)
        {
            var place = Node.At($"Day {day + 1}", month, 40 + 142 * (day % 7), 110 + 122 * (day / 7), 108, 108);
            var ring = place.Add<Ring>(ring =>
            {
                ring.Thickness = 12;
                ring.SetSegments([.. Enumerable.Range(0, 11).Select(i => new RingSegment(i < day ? Gold : Color.White))]);
            });
            Page.Write(place, $"{day + 1:00}", 24, 30, 60, 48, 44, Face.Figtree700, Color.White);
            if (day == 7)
                today = ring;
        }
        world.Show(home);
    }

    protected override void Step(int frame) => today.SetSegment(9, new RingSegment(Color.White, 1, 1.2f + 0.2f * MathF.Sin(frame * 0.1f)));
}
