#include "ui/events/descriptions/EventSpecHelpers.h"

#include "save/events/EventModeUtils.h"

EventTimeWindow EventSpecHelpers::MakeRepeatingTimeWindow(EventModeID event, DateTime& endTimeToUpdate) {
    auto getEndTime = [event, &endTimeToUpdate] {
        const DateTime tomorrow = EventModeUtils::GetToday().AddDays(1);
        endTimeToUpdate = EventModeUtils::CalculateEventTime(event).value_or(tomorrow);
        return endTimeToUpdate;
    };
    return {.GetEndTime = getEndTime, .IsAlwaysActive = true};
}

TopUp EventSpecHelpers::MakeTicketTopUp(DailyLimitSave& limits, const TicketPrices& prices, const int* ticketCount,
                                        std::function<void()> addTicket) {
    return {.Limits = &limits,
            .Prices = &prices,
            .IsFull = [ticketCount](int) { return *ticketCount >= Tuning().TicketSystem_MaxTicket; },
            .Grant = [addTicket](int) { addTicket(); },
            .SpentToast = "FULL_DAILY_LEFT_BUY",
            .FullToast = "FULL_TICKET"};
}
