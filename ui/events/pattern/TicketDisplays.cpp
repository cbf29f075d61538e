// Shows the player's tickets on event screens and in the titan battle, and the price of a run on the button that starts
// it. In the names of screens, tickets are called hearts.
#include "engine/base/Format.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Shows an icon for each ticket that the player can hold. Icons of used tickets are grey and transparent. A tap opens
// the pop-up that sells tickets, if there is one.
class TicketBar : public EventPart<> {
public:
    std::vector<Image*> hearts;  // the icons of the tickets
    Object* plus = nullptr;      // shows that the player can buy more
    FIELDS(hearts, plus)
    ACTIONS(OnMoreTicketClicked)

    void OnMoreTicketClicked() { OpenPanel(GetSpec().Ticket.TopUpPanel); }

private:
    void Redraw() override {
        const EventTicket& ticket = GetSpec().Ticket;
        const int ticketCount = ticket.GetCount();
        for (int i = 0; i < int(hearts.size()); i++) ShowTicket(*hearts[i], i < ticketCount);
        const bool canBuyTickets = !ticket.TopUpPanel.empty();
        plus->SetActive(canBuyTickets);
        GetComponent<Button>()->Interactable = canBuyTickets;
    }
    void ShowTicket(Image& icon, bool isAvailable) {
        // Some ticket pictures are grey, so used tickets also need to be transparent.
        constexpr float usedTicketOpacity = .35f;
        icon.SetPicture(GetSpec().Ticket.Icon);
        icon.Grey = !isAvailable;
        icon.Tint.A = isAvailable ? 1 : usedTicketOpacity;
    }
};
COMPONENT(TicketBar);

// Shows the price of a run on the button that starts it.
class RunCost : public EventPart<> {
public:
    Text* startText = nullptr;
    Object* cost = nullptr;  // contains the next two
    Text* txtHeartCost = nullptr;
    Image* imgHeartCost = nullptr;
    FIELDS(startText, txtHeartCost, imgHeartCost, cost)

private:
    void Redraw() override {
        constexpr int ticketsPerRun = 1;
        const EventTicket& ticket = GetSpec().Ticket;
        const bool hasTicket = ticket.GetCount() > 0;
        const bool canBuyTickets = !ticket.TopUpPanel.empty();
        const bool canPayWithDiamonds = ticket.GetDiamondPrice != nullptr;
        startText->SetTerm(!hasTicket && canBuyTickets ? "Get More" : "Start");
        cost->SetActive(hasTicket || canPayWithDiamonds);
        if (hasTicket) ShowCost(ticketsPerRun, ticket.Icon);
        else if (canPayWithDiamonds) ShowCost(ticket.GetDiamondPrice(), "Icon/Diamond");
    }
    void ShowCost(int amount, const std::string& icon) {
        txtHeartCost->SetText(Format("-{0}", amount));
        imgHeartCost->SetPicture(icon);
    }
};
COMPONENT(RunCost);
}  // namespace
