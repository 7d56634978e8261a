namespace Gridwise.Content;

/// <summary>An issue of the magazine: a month, or a special issue, with its pages.</summary>
public sealed class Issue;
