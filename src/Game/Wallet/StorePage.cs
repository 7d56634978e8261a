namespace Gridwise.Wallet;

/// <summary>The offers on one page of the currency panel. Shows either a survey or an offer on another site, but not both.</summary>
/// <param name="Suggestions">Buttons that lead to the suggestions: a prominent one if there is no advert, and a plain one beside an advert.</param>
public sealed record StorePage(StoreItem Show, StoreItem Survey, StoreItem Offer, (Node Eager, Node Quiet) Suggestions);
