namespace Gridwise.Content;

/// <summary>A page of an issue with its puzzle slots.</summary>
public sealed class PageDefinition;
