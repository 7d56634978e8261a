using Gridwise.Engine.Testing;
using Gridwise.Hub;
using Gridwise.Scenes;

namespace Gridwise.Game.Tests.Hub;

public class ShelfTests
{
    /// <summary>Short shelves share a row. A spread pile gets its own row until it is closed.</summary>
    [Fact]
    public void Shelves_fill_the_width_without_lying_on_each_other()
    {
        using var driver = new Driver(static world =>
        {
            AllScenes.Register();
            world.LoadScene("Home.Specials");
        });
        driver.StepUntil(() => driver.FindAll<HUBShelf>().Any(), 10, "the shelves");
        driver.StepSeconds(1);
        var before = Places();
        Assert.True(before.Count > before.GroupBy(static place => place.Top).Count());
        var pile = driver.FindAll<HUBCompletedSpecialsStack>().First();
        pile.Clicked();
        driver.StepSeconds(1);
        Assert.Single(Places(), place => place.Top == Places()[0].Top);
        pile.Clicked();
        driver.StepSeconds(1);
        Assert.Equal(before, Places());
        driver.AssertNoErrors();

        List<(float Top, float Left, float Width)> Places()
        {
            var places = driver.FindAll<HUBShelf>().Select(static shelf => (shelf.Rect.Y, shelf.Rect.FromDrawing(default).X, shelf.Rect.Width)).OrderByDescending(static place => place.Y).ThenBy(static place => place.X).ToList();
            foreach (var (one, next) in places.Zip(places.Skip(1))) Assert.True(one.Y != next.Y || one.X + one.Width <= next.X + 1);
            return places;
        }
    }
}
