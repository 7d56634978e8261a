using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>An issue whose puzzles are chosen, but not placed on the pages yet.</summary>
/// <param name="Finish">Creates the issue from its finished pages.</param>
internal sealed record DealtIssue(int Id, IReadOnlyList<DealtPage> Pages, Func<IReadOnlyList<PagePlan>, IssuePlan> Finish)
{
    /// <summary>The last pages of the previous issue. The layout continues from them.</summary>
    public IReadOnlyList<DealtPage> Before { get; init; } = [];

    public IssuePlan Plan()
    {
        PrintedKind? lead = null;
        foreach (var page in Before)
            PageArranger.Arrange(page, ref lead);
        var pages = new List<PagePlan>();
        foreach (var page in Pages)
            pages.Add(PageArranger.Arrange(page, ref lead));
        return Finish(pages);
    }
}
