/*
 * Finds an event's spec by its enum value.
 */
#include "ui/events/descriptions/Descriptions.h"

const EventSpec& EventSpec::Of(GameEvent event) {
    using namespace Descriptions;
    // Built on the first call. The order must match GameEvent.
    static const EventSpec all[] = {Pizza(), Christmas(), Halloween(), DailyBoss(),
                                    Titan(), NewHero(),   Bingo(),     Wheel()};
    return all[int(event)];
}
