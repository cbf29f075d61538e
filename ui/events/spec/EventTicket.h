#pragma once
#include <functional>
#include <string>

// The price of a run, draw or spin of an event: a ticket or, for some events, diamonds.
struct EventTicket {
    std::string Icon;
    std::function<int()> GetCount;      // number of tickets that the player has
    std::function<void()> SpendTicket;  // removes one ticket
    std::string TopUpPanel;             // pop-up that sells tickets; may be empty
    // Returns the price of a run in diamonds, for players without a ticket. If `TopUpPanel` is set, players have to buy
    // a ticket instead.
    std::function<int()> GetDiamondPrice;

    // Whether the player can pay. If not, opens the pop-up that sells tickets or shows a toast.
    bool CanPayOrOfferTickets() const;
    bool CheckAffordability() const { return CanPayOrOfferTickets(); }
    // Spends a ticket, or diamonds if the player has no ticket. Call CanPayOrOfferTickets() first.
    void PayForRun() const;
};
