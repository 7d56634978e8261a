using System.Reflection;
using Gridwise.Engine;
using Gridwise.Game.Tests.Pages;

namespace Gridwise.Game.Tests.AppFrame;

public sealed class SceneTests
{
    /// <summary>Popups that only create these parts when they are shown.</summary>
    private static readonly string[] createdLater = ["AskPurposes.AllowButton", "HelpshiftGiftedPopup.GiftedCoins", "HelpshiftGiftedPopup.GiftedTokens"];

    /// <summary>Scene builders connect the components with each other. Otherwise, a forgotten one would only be noticed when a player needs it.</summary>
    [Fact]
    public void The_scenes_set_everything_that_components_rely_on()
    {
        using var magazine = new Magazine();
        var nullability = new NullabilityInfoContext();
        var missing = magazine
            .Driver.World.Root.GetAllBelow<Component>(inactiveToo: true)
            .SelectMany(part => part.GetType().GetProperties(BindingFlags.Public | BindingFlags.Instance).Select(property => (Part: part, Property: property)))
            .Where(entry =>
                entry.Property is { CanRead: true, SetMethod.IsPublic: true } property
                && !property.PropertyType.IsValueType
                && property.GetIndexParameters().Length == 0
                && nullability.Create(property).ReadState == NullabilityState.NotNull
                && IsNull(entry.Part, property)
            )
            .Select(static entry => $"{entry.Part.GetType().Name}.{entry.Property.Name}")
            .Distinct()
            .Order();
        Assert.Equal(createdLater, missing);

        static bool IsNull(Component part, PropertyInfo property)
        {
            try
            {
                return property.GetValue(part) is null;
            }
            catch (TargetInvocationException)
            {
                return false;
            }
        }
    }
}
