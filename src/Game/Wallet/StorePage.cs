namespace Gridwise.Wallet;

/// <summary>The offers on one page of the currency panel: a video, a survey and an offer on another site.</summary>
/// <param name="Suggestions">Buttons that lead to the suggestions: a prominent one if there is no advert, and a plain one beside an advert.</param>
public sealed record StorePage(StoreItem Show, StoreItem Survey, StoreItem Offer, (Node Eager, Node Quiet) Suggestions);
