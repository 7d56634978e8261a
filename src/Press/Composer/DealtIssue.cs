using Gridwise.Press.Kinds;

namespace Gridwise.Press.Composer;

/// <summary>An issue whose pages are dealt, but not laid out.</summary>
/// <param name="Finish">Makes the issue of its pages.</param>
internal sealed record DealtIssue(int Id, IReadOnlyList<DealtPage> Pages, Func<IReadOnlyList<PagePlan>, IssuePlan> Finish)
{
    /// <summary>The last pages before its first one, whose layout follows on from them.</summary>
    public IReadOnlyList<DealtPage> Before { get; init; } = [];

    public IssuePlan Plan()
    {
        PrintedKind? lead = null;
        foreach (var page in Before) PageArranger.Arrange(page, ref lead);
        var pages = new List<PagePlan>();
        foreach (var page in Pages) pages.Add(PageArranger.Arrange(page, ref lead));
        return Finish(pages);
    }
}
