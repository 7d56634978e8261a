namespace Gridwise.Wallet;

/// <summary>What a page of the purse can offer. Of a survey and an offer elsewhere there is one at most.</summary>
/// <param name="Suggestions">Leads on to what can be played, whatever is offered: one that catches the eye while there is no show, and a quiet one beside a show.</param>
public sealed record StorePage(StoreItem Show, StoreItem Survey, StoreItem Offer, (Node Eager, Node Quiet) Suggestions);
