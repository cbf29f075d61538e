// The animation of a currency counter when the player gains currency. Several icons fly into the counter, and each of
// them increases the displayed amount by its share.
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/UIDummy.h"

void CurrencyBar::AnimateGain(uint64_t amount, Point origin, IconArrival arrival) {
    const uint64_t maxIconCount = arrival == IconArrival::OneByOne ? 20 : 10;
    const uint64_t iconCount = std::min(amount, maxIconCount);
    flyingAmount += amount;
    ShowCurrentAmount();
    for (uint64_t i = 0; i < iconCount; i++) {
        const uint64_t amountOfPreviousIcons = amount * i / iconCount;
        const uint64_t amountOfIcon = amount * (i + 1) / iconCount - amountOfPreviousIcons;
        FlyIconToCounter(i, amountOfIcon, origin, arrival);
    }
}

void CurrencyBar::FlyIconToCounter(uint64_t iconIndex, uint64_t amount, Point origin, IconArrival arrival) {
    auto onArrival = [counter = Ref<CurrencyBar>(*this), iconIndex, amount] {
        if (counter) counter->OnIconArrived(iconIndex, amount);
    };
    // The flying icon is not a child of the counter, because the counter may move.
    UIDummy& flyingIcon = *Pool::Spawn<UIDummy>(*Template::Find("UIDummy"), *Owner().Parent());
    flyingIcon.Set(type);
    Object& target = icon->Owner();
    if (arrival == IconArrival::Together) {
        flyingIcon.FlyToTarget(origin, target, onArrival);
    } else {
        constexpr float firstFlightDuration = 1, arrivalInterval = .15f;  // seconds
        const float flightDuration = firstFlightDuration + arrivalInterval * float(iconIndex);
        flyingIcon.FlyToTargetWithin(flightDuration, origin, target, onArrival);
    }
}

void CurrencyBar::OnIconArrived(uint64_t iconIndex, uint64_t amount) {
    constexpr uint64_t soundVariantCount = 10;
    constexpr float countingDuration = .15f;  // seconds; about the interval between two icons
    Sound::Play(Format("UICommon/CoinEff/Coins_Single_{0:00}", iconIndex % soundVariantCount));
    flyingAmount -= amount;
    lastArrivalTime = Time::RealTimeNow();
    AnimateToCurrentAmount(countingDuration);
    popping.Stop();
    popping = Pulse(icon->Owner());
}
