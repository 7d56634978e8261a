using Gridwise.Engine.Testing;

namespace Gridwise.Engine.Tests;

public sealed class LifeCycleTests : IDisposable
{
    private readonly Driver driver = new();
    private readonly List<string> notes = [];

    public void Dispose() => driver.Dispose();

    [Fact]
    public void A_scene_wakes_when_it_is_finished_and_sleeps_and_ends_as_a_whole()
    {
        var parent = Make("parent");
        var child = Make("child", parent);
        var hidden = Make("hidden", parent);
        hidden.Active = false;
        driver.Step();
        Assert.Empty(notes);

        driver.World.Show(parent);
        Expect("parent created", "parent enabled", "child created", "child enabled");
        driver.Step();
        Expect("parent started", "child started", "parent frame", "child frame");

        hidden.Active = true;
        Expect("hidden created", "hidden enabled");
        parent.Active = false;
        Expect("parent disabled", "child disabled", "hidden disabled");
        driver.Step();
        Expect();
        parent.Active = true;
        Expect("parent enabled", "child enabled", "hidden enabled");
        driver.Step();
        Expect("hidden started", "parent frame", "child frame", "hidden frame");

        parent.Destroy();
        Expect("hidden disabled", "hidden destroyed", "child disabled", "child destroyed", "parent disabled", "parent destroyed");
        driver.Step();
        Expect();
        Assert.False(child.IsAlive());
        driver.AssertNoErrors();
    }

    [Fact]
    public void Moving_to_another_parent_wakes_or_stops_only_what_changes()
    {
        var awake = driver.World.Show(new Node("awake"));
        var asleep = new Node("asleep", awake) { Active = false };
        var moved = driver.World.Show(Make("moved"));
        driver.Step();
        notes.Clear();

        moved.SetParent(awake);
        Expect();
        moved.SetParent(asleep);
        Expect("moved disabled");
        moved.SetParent(driver.World.Root);
        Expect("moved enabled");
        moved.SetParent(null);
        Expect("moved disabled");
        driver.Step();
        Expect();
        moved.Destroy();
        Expect("moved destroyed");
        Assert.Throws<InvalidOperationException>(() => awake.SetParent(asleep));
    }

    [Fact]
    public void What_is_told_reaches_all_who_live_and_one_who_fails_costs_nobody_else()
    {
        var told = new WorldEvent<string>();
        var gone = driver.World.Show(Make("gone"));
        var ended = driver.World.Show(Make("ended"));
        var left = driver.World.Show(Make("left"));
        driver.Step();
        notes.Clear();
        told.Listen(gone.Get<Recorder>()!, word => notes.Add($"gone hears {word}"));
        told.Listen(left.Get<Recorder>()!, _ =>
        {
            ended.Destroy();
            throw new InvalidOperationException("ouch");
        });
        told.Listen(ended.Get<Recorder>()!, word => notes.Add($"ended hears {word}"));
        told.Listen(left.Get<Recorder>()!, word => notes.Add($"left hears {word}"));
        gone.Destroy();
        notes.Clear();

        told.Raise("it");
        Expect("ended disabled", "ended destroyed", "left hears it");
        Assert.Contains("ouch", Assert.Single(driver.World.Log.Errors));
        using var other = new Driver();
        told.Raise("nothing");
        Expect();
    }

    [Theory]
    [InlineData("created", "victim created")]
    [InlineData("enabled", "victim created,victim enabled,victim disabled")]
    [InlineData("started", "victim created,victim enabled,victim started,victim disabled")]
    [InlineData("frame", "victim created,victim enabled,victim started,victim frame,victim disabled")]
    [InlineData("disabled", "victim created,victim enabled,victim started,victim frame,victim disabled")]
    public void An_object_may_end_itself_in_any_step(string when, string lived)
    {
        var scene = new Node("scene");
        var victim = new Node("victim", scene);
        victim.Add(
            new Recorder
            {
                Notes = notes,
                During = step =>
                {
                    if (step == when)
                        victim.Destroy();
                },
            }
        );
        var other = new Node("other", scene);
        other.Add(new Recorder { Notes = notes });
        driver.World.Show(scene);
        driver.Step();
        if (when == "disabled")
            victim.Active = false;
        driver.Step();

        Assert.Equal([.. lived.Split(','), "victim destroyed"], notes.Where(static note => note.StartsWith("victim", StringComparison.Ordinal)));
        Assert.Equal(2, notes.Count(static note => note == "other frame"));
        driver.AssertNoErrors();
    }

    [Fact]
    public void A_component_that_fails_is_named_and_the_rest_goes_on()
    {
        var broken = new Node("broken");
        broken.Add(
            new Recorder
            {
                Notes = notes,
                During = static step =>
                {
                    if (step is "created" or "frame" or "quit")
                        throw new InvalidOperationException("ouch");
                },
            }
        );
        driver.World.Show(broken);
        driver.World.Show(Make("sound"));
        driver.Step();

        Assert.Contains("sound frame", notes);
        Assert.Equal(2, driver.World.Log.Errors.Count(static error => error.Contains("Recorder on Canvas/broken") && error.Contains("ouch")));
        driver.World.Close();
        Assert.Equal("sound quit", notes[^1]);
        driver.Step(500);
        Assert.Equal(3, driver.World.Log.Errors.Count);
    }

    [Fact]
    public void Closing_tells_of_lost_focus_and_pause_before_the_end()
    {
        driver.World.Show(Make("game"));
        driver.Step();
        notes.Clear();
        driver.Close();
        Expect("game focus lost", "game pause", "game quit", "game disabled", "game destroyed");

        driver.Begin();
        driver.World.Show(Make("game"));
        notes.Clear();
        driver.Kill();
        Expect();
    }

    private Node Make(string name, Node? parent = null)
    {
        var node = new Node(name, parent);
        node.Add(new Recorder { Notes = notes });
        return node;
    }

    private void Expect(params string[] expected)
    {
        Assert.Equal(expected, notes);
        notes.Clear();
    }
}
