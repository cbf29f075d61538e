// A counter for a currency. It shows what the player owns, without everything that the player has not seen yet: rewards
// that a pop-up still has to show (UnseenCurrency.cpp), and icons that are flying into this counter (CurrencyGain.cpp).
#include "panels/rewards/CurrencyBar.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/screen/Motion.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "panels/rewards/UnseenCurrency.h"
#include "panels/rewards/Wallet.h"
#include "save/player/User.h"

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
    const uint64_t unseenAmount = flyingAmount + UnseenCurrency::GetAmount(type);
    return ownedAmount - std::min(ownedAmount, unseenAmount);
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

bool CurrencyBar::IsShowingGain() const {
    constexpr double readingTime = .6;  // seconds
    return HasFlyingIcons() || Time::RealTimeNow() < lastArrivalTime + readingTime;
}

// Draws the counter above all panels while icons fly into it.
void CurrencyBar::Update() { GetComponent<Box>()->Order = IsShowingGain() ? Wallet::TopOrder : 0; }

COMPONENT(CurrencyBar);
