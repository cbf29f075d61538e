// Small displays for event screens: remaining time, tickets and tokens.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Shows the remaining time of the event as text.
class EventCountdown : public EventPart<> {
public:
    std::string textKey = "Ends in";
    std::string normalColor = "green", lastDayColor;  // `lastDayColor` is empty if the color does not change
    FIELDS(StoredAs("says") = textKey, StoredAs("colour") = normalColor, StoredAs("lastDay") = lastDayColor)

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
    void Redraw() override {
        const EventTimeWindow& window = GetSpec().Window;
        const bool isLastDay = window.GetTimeLeft() <= TimeSpan::FromDays(1);
        const bool changesColor = isLastDay && !lastDayColor.empty();
        const std::string countdown = window.FormatCountdown(textKey, changesColor ? lastDayColor : normalColor);
        Owner().SetActive(!countdown.empty());
        GetComponent<Text>()->SetText(countdown);
    }
};
COMPONENT(EventCountdown);

// Hides a part of a result screen if the event period ended during the run, because the displayed pass has ended as
// well.
class HidesAfterEvent : public EventPart<> {
    void Redraw() override {
        if (!GetSpec().Window.IsInSeason()) Owner().SetActive(false);
    }
};
COMPONENT(HidesAfterEvent);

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
    Text *startText = nullptr, *txtHeartCost = nullptr;
    Image* imgHeartCost = nullptr;
    Object* cost = nullptr;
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

// Shows the icon of the event's own currency.
class TokenPicture : public EventPart<> {
    void Redraw() override { GetComponent<Image>()->SetPicture(GetSpec().GetTokenIcon()); }
};
COMPONENT(TokenPicture);

// Shows how much of the event's own currency the player has. In events without a shop, the tickets are the only
// currency.
class TokenBalance : public EventPart<> {
    void Redraw() override {
        const EventSpec& spec = GetSpec();
        GetComponent<Text>()->SetText(std::to_string(spec.Shop ? spec.Shop->GetBalance() : spec.Ticket.GetCount()));
    }
};
COMPONENT(TokenBalance);
}  // namespace
