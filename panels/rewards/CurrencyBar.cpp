// A counter for a currency. It shows the owned amount without everything that the player has not seen yet. Usually,
// icons of a reward fly into the counter, and each arriving icon increases the number.
#include "panels/rewards/CurrencyBar.h"

#include <cmath>
#include <list>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "panels/rewards/UIDummy.h"
#include "panels/rewards/Wallet.h"
#include "save/player/General.h"
#include "save/player/User.h"

namespace {
using FlyingIcon = UIDummy;  // its function Loot() lets the icon fly

std::list<std::vector<LootData>> hiddenRewards;  // see DelayDisplay()

uint64_t SumCurrency(const std::vector<LootData>& rewards, CurrencyType type) {
    uint64_t sum = 0;
    for (const LootData& reward : rewards)
        if (auto* currency = reward.AsCurrency(); currency && currency->Type == type) sum += currency->Value;
    return sum;
}

// Returns the amount of a currency in received rewards that no panel has shown to the player yet.
uint64_t GetAmountInUnrevealedRewards(CurrencyType type) {
    uint64_t sum = SumCurrency(Save::General.UnseenRewards, type);
    for (const auto& rewards : hiddenRewards) sum += SumCurrency(rewards, type);
    return sum;
}

void PlayArrivalSound(uint64_t iconIndex) {
    constexpr uint64_t soundVariantCount = 10;
    Sound::Play(Format("UICommon/CoinEff/Coins_Single_{0:00}", iconIndex % soundVariantCount));
}

FlyingIcon& SpawnFlyingIcon(CurrencyType type, Object& parent) {
    auto* flyingIcon = Pool::Spawn<FlyingIcon>(*Template::Find("UIDummy"), parent);
    flyingIcon->Set(type);
    return *flyingIcon;
}

// Returns the flight duration of an icon, in seconds, if the icons arrive one by one.
float GetFlightDuration(uint64_t iconIndex) {
    constexpr float firstFlightDuration = 1, arrivalInterval = .15f;
    return firstFlightDuration + arrivalInterval * float(iconIndex);
}

void UpdateCounters(const std::vector<LootData>& rewards) {
    for (const LootData& reward : rewards)
        if (auto* currency = reward.AsCurrency()) On::ChangeCurrency.Post(currency->Type);
}
}  // namespace

CurrencyBar* CurrencyBar::FindVisibleCounter(CurrencyType type) {
    CurrencyBar* topmostCounter = nullptr;
    for (auto* counter : World::GetScene().FindComponentsInChildren<CurrencyBar>())
        if (counter->type == type && counter->IsActive()) topmostCounter = counter;
    return topmostCounter;
}

void CurrencyBar::OnWake() {
    icon->SetPicture("Icon/" + GetEnumName(type));
    Listen(On::ChangeCurrency, &CurrencyBar::OnChangeCurrency);
}

void CurrencyBar::OnEnable() { ShowCurrentAmount(); }

void CurrencyBar::OnChangeCurrency(CurrencyType changed) {
    if (changed == type && IsActive()) AnimateToCurrentAmount();
}

uint64_t CurrencyBar::GetAmount() const { return Save::User.Currency[type]; }

std::string CurrencyBar::FormatAmount(uint64_t amount) const { return MathExtension::Show(double(amount)); }

uint64_t CurrencyBar::GetAmountToDisplay() const {
    const uint64_t ownedAmount = GetAmount();
    const uint64_t unrevealedAmount = flyingAmount + GetAmountInUnrevealedRewards(type);
    return ownedAmount - std::min(ownedAmount, unrevealedAmount);
}

void CurrencyBar::ShowCurrentAmount() {
    shownAmount = double(GetAmountToDisplay());
    AnimateToCurrentAmount(/*duration=*/0);
}

void CurrencyBar::AnimateToCurrentAmount(float duration) {
    auto formatAmount = [this](double amount) {
        shownAmount = amount;  // the next animation starts here if it interrupts this one
        return FormatAmount(uint64_t(std::llround(amount)));
    };
    counting.Stop();
    counting = AnimateNumber(*valueText, shownAmount, double(GetAmountToDisplay()), formatAmount, duration);
}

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
    auto onArrival = [this, iconIndex, amount] {
        PlayArrivalSound(iconIndex);
        OnIconArrived(amount);
    };
    // The flying icon is not a child of the counter, because the counter may move.
    FlyingIcon& flyingIcon = SpawnFlyingIcon(type, *Owner().Parent());
    Object& target = icon->Owner();
    if (arrival == IconArrival::Together) flyingIcon.Loot(origin, target, onArrival);
    else flyingIcon.FlyToTargetWithin(GetFlightDuration(iconIndex), origin, target, onArrival);
}

void CurrencyBar::OnIconArrived(uint64_t amount) {
    constexpr float countingDuration = .15f;  // seconds; about the interval between two icons
    flyingAmount -= amount;
    lastArrivalTime = Time::RealTimeNow();
    AnimateToCurrentAmount(countingDuration);
    popping.Stop();
    popping = Pulse(icon->Owner());
}

bool CurrencyBar::IsShowingGain() const {
    constexpr double readingTime = .6;
    return HasFlyingIcons() || Time::RealTimeNow() < lastArrivalTime + readingTime;
}

void CurrencyBar::Update() { GetComponent<Box>()->Order = IsShowingGain() ? Wallet::TopOrder : 0; }

ScopedHold CurrencyBar::DelayDisplay(const std::vector<LootData>& rewards) {
    auto entry = hiddenRewards.insert(hiddenRewards.end(), rewards);
    UpdateCounters(rewards);
    return ScopedHold([entry] {
        const std::vector<LootData> revealedRewards = std::move(*entry);
        hiddenRewards.erase(entry);
        UpdateCounters(revealedRewards);
    });
}

COMPONENT(CurrencyBar);
