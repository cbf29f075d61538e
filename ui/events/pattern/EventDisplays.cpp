// Small things that any screen of an event may show: its time, its tickets, its tokens.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UISceneLoader.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// How long the event still runs, on a text.
class EventCountdown : public EventPart<> {
public:
    std::string says = "Ends in", colour = "#51FCC6";
    std::string lastDay;  // another colour for it
    FIELDS(says, colour, lastDay)

private:
    void OnEnable() override { RunWhileActive(RedrawEverySecond(), Segment::Real); }
    void Redraw() override {
        const EventWindow& window = GetSpec().Window;
        bool isLastDay = !lastDay.empty() && window.GetTimeLeft() <= TimeSpan::FromDays(1);
        std::string left = window.FormatCountdown(says, isLastDay ? lastDay : colour);
        Owner().SetActive(!left.empty());
        Get<Text>()->SetText(left);
    }
};
COMPONENT(EventCountdown)

// On the end screen of a run that has outlasted its event: what is open now is the next one's pass.
class HidesAfterEvent : public EventPart<> {
    void Redraw() override {
        if (!GetSpec().Window.IsInSeason()) Owner().SetActive(false);
    }
};
COMPONENT(HidesAfterEvent)

// A picture for each ticket that one may hold, faint where it is spent. A tap offers more, if there are more to be had.
class TicketBar : public EventPart<> {
public:
    std::vector<Image*> hearts;
    Object* plus = nullptr;
    FIELDS(hearts, plus)
    ACTIONS(OnMoreTicketClicked)

    void OnMoreTicketClicked() { UISceneLoader::S().LoadUI(GetSpec().Ticket.TopUpPanel); }

private:
    void Redraw() override {
        const EventTicket& ticket = GetSpec().Ticket;
        for (int i = 0; i < int(hearts.size()); i++) {
            bool isSpent = i >= ticket.GetCount();
            hearts[i]->SetPicture(ticket.Icon);
            hearts[i]->Grey = isSpent;
            hearts[i]->Tint.A = isSpent ? .35f : 1;  // some tickets are grey themselves
        }
        plus->SetActive(!ticket.TopUpPanel.empty());
        Get<Button>()->Interactable = !ticket.TopUpPanel.empty();
    }
};
COMPONENT(TicketBar)

// What a run costs, on the button that starts it.
class RunCost : public EventPart<> {
public:
    Text *startText = nullptr, *txtHeartCost = nullptr;
    Image* imgHeartCost = nullptr;
    Object* cost = nullptr;
    FIELDS(startText, txtHeartCost, imgHeartCost, cost)

private:
    void Redraw() override {
        const EventTicket& ticket = GetSpec().Ticket;
        bool isHeld = ticket.GetCount() > 0;
        bool hasPrice = isHeld || ticket.GetDiamondPrice;
        startText->SetTerm(isHeld || ticket.TopUpPanel.empty() ? "Start" : "Get More");
        cost->SetActive(hasPrice);
        if (!hasPrice) return;
        txtHeartCost->SetText(Format("-{0}", isHeld ? 1 : ticket.GetDiamondPrice()));
        imgHeartCost->SetPicture(isHeld ? ticket.Icon : "Icon/Diamond");
    }
};
COMPONENT(RunCost)

// The event's token, on an image.
class TokenPicture : public EventPart<> {
    void Redraw() override { Get<Image>()->SetPicture(GetSpec().GetTokenIcon()); }
};
COMPONENT(TokenPicture)

// How many tokens are left to spend, on a text.
class TokenBalance : public EventPart<> {
    void Redraw() override {
        const EventSpec& spec = GetSpec();
        Get<Text>()->SetText(std::to_string(spec.Shop ? spec.Shop->Balance : spec.Ticket.GetCount()));
    }
};
COMPONENT(TokenBalance)
}  // namespace
