using System.Collections;
using System.Numerics;
using Gridwise.Engine;
using Gridwise.Engine.Testing;
using Gridwise.Ui.Motion;
using Gridwise.Ui.Spare;

namespace Gridwise.Game.Tests.Ui;

public sealed class MotionTests : IDisposable
{
    /// <summary>After this time, the last frame has just been shown at 30, 60 and 144 frames per second.</summary>
    private const double Moment = 1.0 / 6;

    private readonly Driver driver = new();

    public void Dispose() => driver.Dispose();

    /// <summary>Each starts an animation of a panel, and returns what to measure.</summary>
    private static readonly Dictionary<string, Func<Panel, Func<float>>> Motions = new()
    {
        ["animator"] = panel =>
        {
            panel.Node.Add<cwAnimateWidth>(part => part.endWidth = 1000);
            panel.Node.Add<cwAnimator>().Open();
            return () => panel.Rect.Width;
        },
        ["animator after a delay"] = panel =>
        {
            panel.Node.Add<cwAnimateWidth>(part => part.endWidth = 1000);
            panel.Node.Add<cwAnimator>(animator => animator.OpenDuration = 0.2f).Open(0.05f);
            return () => panel.Rect.Width;
        },
        ["fade"] = panel => Run(panel, Animations.FadeOff(panel), () => panel.Alpha),
        ["growing to a size"] = panel => Run(panel, Animations.ScaleOn(panel.Node, new Vector2(2)), () => panel.Rect.Scale.X),
        ["slide"] = panel => Run(panel, Animations.SlidePostionX(panel.Rect, 900), () => panel.Rect.X),
        ["pulse"] = panel => Run(panel, Animations.PulseObject(panel.Node), () => panel.Rect.Scale.Y),
        ["wobble"] = panel =>
        {
            panel.Node.Add<cwAutoWobble>(wobble => wobble.Duration = 0.1f);
            return () => panel.Rect.Rotation;
        },
        ["spin"] = panel =>
        {
            panel.Node.Add<cwAutoSpin>();
            return () => panel.Rect.Rotation;
        },
        ["scrolling to what grows"] = panel =>
        {
            var content = new Node("Content", panel.Node);
            content.Rect.Attach(new(0, 1), new(0, 1), default, new(100, 3000));
            var line = Node.At("Line", content, 0, 2000, 100, 50);
            panel.Node.Add<ScrollView>(view => view.Content = content);
            panel.Node.Add<cwScrollToEnsureVisible>().TrackObject(line);
            return () => content.Rect.Y;
        },
    };

    public static TheoryData<string> Names => [.. Motions.Keys];

    [Theory]
    [MemberData(nameof(Names))]
    public void Motions_are_alike_at_every_frame_rate(string name)
    {
        var seen = new List<float>();
        foreach (var rate in new[] { 30, 60, 144 })
        {
            var panel = driver.World.Show(Node.At("Panel", null, 0, 0, 100, 100)).Add<Panel>();
            var measure = Motions[name](panel);
            var before = measure();
            for (var frame = 0; frame < Moment * rate - 1e-6; frame++)
                driver.World.Frame(1.0 / rate);
            seen.Add(measure());
            Assert.NotEqual(before, seen[^1]);
            panel.Node.Destroy();
        }
        // The steps differ with the frame rate, but the results are nearly the same.
        Assert.InRange(seen.Max() - seen.Min(), 0, 0.01f + 0.01f * Math.Abs(seen[0]));
        driver.AssertNoErrors();
    }

    [Fact]
    public void An_animator_goes_to_and_fro_and_tells_in_order()
    {
        var node = driver.World.Show(Node.At("Panel", null, 0, 0, 100, 100));
        var late = node.Add<cwAnimatePos>(part => (part.endPos, part.relativeStart) = (new Vector2(100), 0.5f));
        var hidden = new Node("Hidden", node) { Active = false };
        hidden.Add<cwAnimateWidth>(part => part.endWidth = 300);
        var other = new Node("Other", node);
        other.Add<cwAnimateWidth>(part => (part.id, part.endWidth) = (1, 300));
        var animator = node.Add<cwAnimator>(animator => (animator.OpenDuration, animator.CloseDuration, animator.AutoLoop) = (0.5f, 0, true));
        var told = new List<string>();
        animator.Opening += () => told.Add("opening");
        animator.OpenComplete += () => told.Add("open");
        animator.Closing += () => told.Add("closing");
        animator.ClosedComplete += () => told.Add("closed");

        animator.Open();
        driver.Step(12);
        Assert.Equal(0, late.Rect.X);
        Assert.InRange(hidden.Rect.Width, 1, 299);
        driver.Step(18);
        Assert.Equal((100, 300, 100), (node.Rect.X, hidden.Rect.Width, other.Rect.Width));
        // Closing has a duration of 0, which must not cause a division by zero.
        driver.Step();
        Assert.Equal((0, 0), (node.Rect.X, hidden.Rect.Width));
        Assert.Equal(["opening", "open", "closing", "closed", "opening"], told);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.2f)]
    public void An_animation_ends_exactly_and_calls_back_once(float seconds)
    {
        var panel = driver.World.Show(Node.At("Panel", null, 0, 0, 100, 100)).Add<Panel>();
        var calls = 0;
        panel.Run(Animations.CrossFadeColor(panel, Color.White, Color.Black, seconds, 0, true, () => calls++));
        panel.Run(Animations.Resize(panel.Node, new Vector2(300, 50), 0, seconds));
        Assert.Equal(seconds == 0 ? 1 : 0, calls);
        driver.StepSeconds(0.3);
        Assert.Equal((1, Color.Black, new Vector2(300, 50)), (calls, panel.Color, panel.Rect.Size));
    }

    [Fact]
    public void A_wobble_comes_to_rest_where_it_is_told()
    {
        var node = driver.World.Show(Node.At("Sign", null, 0, 0, 100, 100));
        var wobble = node.Add<cwAutoWobble>(wobble => (wobble.largeScale, wobble.Duration, wobble.Enabled) = (1.5f, 0.2f, false));
        wobble.Wobble();
        driver.StepSeconds(0.2);
        Assert.InRange(node.Rect.Scale.X, 1.4f, 1.5f);
        driver.StepSeconds(0.25);
        Assert.Equal((false, 1, 0), (wobble.Enabled, node.Rect.Scale.X, node.Rect.Rotation));

        wobble.StartWobble(times: 3);
        driver.StepSeconds(1.1);
        Assert.True(wobble.Enabled);
        driver.StepSeconds(0.2);
        Assert.Equal((false, 1, 0), (wobble.Enabled, node.Rect.Scale.X, node.Rect.Rotation));

        wobble.StartWobble();
        driver.StepSeconds(0.3);
        wobble.StopAtMax();
        driver.StepSeconds(0.5);
        Assert.Equal((false, 1.5f), (wobble.Enabled, node.Rect.Scale.X));
        // It can be started again after a stop.
        wobble.StartWobble();
        driver.StepSeconds(0.1);
        Assert.InRange(node.Rect.Scale.X, 1.1f, 1.4f);
    }

    [Theory]
    [InlineData("two words", 0.5f, "<s>two </s>words")]
    [InlineData("a <b>fat</b> one", 1, "<s>a </s><b><s>fat</s></b><s> one</s>")]
    [InlineData("<s>gone</s>", 0, "gone")]
    public void Words_are_struck_through_letter_by_letter(string words, float share, string struck) =>
        Assert.Equal(struck, cwAnimateStrikeRichText.Strike(words, share));

    private static Func<float> Run(Panel panel, IEnumerator animation, Func<float> measure)
    {
        panel.Run(animation);
        return measure;
    }
}
