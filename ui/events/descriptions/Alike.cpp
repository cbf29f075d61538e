/*
 * Builds two parts that event descriptions share: a lasting time window and an offer of tickets.
 */
#include "ui/events/descriptions/Alike.h"

#include "save/events/EventModeUtils.h"

EventWindow Alike::ByCalendar(EventModeID event, DateTime& kept) {
    // Recalculates the end on every call and also writes it to `kept`, which must therefore
    // outlive the returned window. Without a calculated time, the end is one day after GetToday().
    auto end = [event, &kept] {
        kept = EventModeUtils::CalculateEventTime(event).value_or(EventModeUtils::GetToday().AddDays(1));
        return kept;
    };
    return {.End = end, .IsLasting = true};
}

TopUp Alike::Tickets(DailyLimitSave& limits, const TicketPrices& prices, const int& held, std::function<void()> add) {
    return {.Limits = limits,
            .Prices = prices,
            .IsFull = [&held](int) { return held >= Tuning().TicketSystem_MaxTicket; },
            .Give = [add](int) { add(); },
            .SpentToast = "FULL_DAILY_LEFT_BUY",
            .FullToast = "FULL_TICKET"};
}
