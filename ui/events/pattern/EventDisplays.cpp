// Small displays for event screens: the remaining time, and the tokens, which are the event's own currency.
// TicketDisplays.cpp contains the displays for tickets.
#include "engine/device/Language.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "framework/Texts.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Shows the remaining time of the event as text.
class EventCountdown : public EventPart<> {
public:
    std::string textKey = "Ends in";
    std::string normalColor = TextMeshUtility::CountdownColor;
    std::string lastDayColor;  // empty if the color does not change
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
