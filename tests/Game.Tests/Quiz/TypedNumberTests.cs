using Gridwise.Quiz;

namespace Gridwise.Game.Tests.Quiz;

public sealed class TypedNumberTests
{
    private static readonly string[] Words = ["zero", "one", "two", "three", "hundred"];

    [Theory]
    [InlineData("Glasgow|Edinburgh|Perth", "2", 1)]
    [InlineData("Glasgow|Edinburgh|Perth", "4", -1)]
    [InlineData("Two|One|Three", "1", 1)]
    [InlineData("29|31|28|30", "3", -1)]
    [InlineData("29|31|28|30", "30", 3)]
    [InlineData("12|1|3|4", "1", 1)]
    [InlineData("12|1|3|4", "12", 0)]
    [InlineData("12|1|3|4", "2", -1)]
    [InlineData("In 1,969|In 1972", "1969", 0)]
    [InlineData("One hundred|Nobody", "1", -1)]
    [InlineData("Henry VIII|Apollo 11", "2", -1)]
    public void A_typed_number_means_the_answer_that_says_it_or_the_place_that_is_printed(string answers, string typed, int chosen)
    {
        var number = new TypedNumber(answers.Split('|'), Words);
        var found = -1;
        foreach (var digit in typed)
            if (found < 0)
                found = number.Take(digit);
        Assert.Equal(chosen, found >= 0 ? found : number.End());
    }
}
