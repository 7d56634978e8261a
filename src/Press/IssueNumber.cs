using Gridwise.Press.Composer;

namespace Gridwise.Press;

/// <summary>The numbers of monthly issues: year and month, such as 202612.
/// Those of special issues are far lower (see <see cref="Shelf.IssueNumber"/>).</summary>
public static class IssueNumber
{
    private const int FirstMonth = 2000_01;

    public static int OfMonth(DateOnly month) => month.Year * 100 + month.Month;

    public static bool IsMonth(int issue) => issue >= FirstMonth;
}
