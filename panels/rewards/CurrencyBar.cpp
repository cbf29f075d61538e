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
std::list<std::vector<LootData>> concealed;  // each until some answer ends

uint64_t MoneyIn(const std::vector<LootData>& rewards, CurrencyType type) {
    uint64_t sum = 0;
    for (const LootData& reward : rewards)
        if (auto* money = reward.Currency(); money && money->Type == type) sum += money->Value;
    return sum;
}

// What the player has, but is not to know yet or has not been told of.
uint64_t UnknownToHim(CurrencyType type) {
    uint64_t sum = MoneyIn(Save::General.Unseen, type);
    for (const auto& rewards : concealed) sum += MoneyIn(rewards, type);
    return sum;
}

void CountAgain(const std::vector<LootData>& rewards) {
    for (const LootData& reward : rewards)
        if (auto* money = reward.Currency()) On::ChangeCurrency.Post(money->Type);
}
}  // namespace

CurrencyBar* CurrencyBar::FindOnScreen(CurrencyType type) {
    CurrencyBar* uppermost = nullptr;
    for (auto* bar : World::GetScene().FindAllInChildren<CurrencyBar>())
        if (bar->type == type && bar->IsActive()) uppermost = bar;
    return uppermost;
}

void CurrencyBar::OnWake() {
    icon->SetPicture("Icon/" + NameOf(type));
    Listen(On::ChangeCurrency, &CurrencyBar::OnChangeCurrency);
}

void CurrencyBar::OnEnable() { CountToCurrentAmount(0); }

void CurrencyBar::OnChangeCurrency(CurrencyType changed) {
    if (changed == type && IsActive()) CountToCurrentAmount();
}

uint64_t CurrencyBar::GetAmount() const { return Save::User.Currency[type]; }

std::string CurrencyBar::FormatAmount(uint64_t amount) const { return MathExtension::Show(double(amount)); }

void CurrencyBar::CountToCurrentAmount(float duration) {
    uint64_t held = GetAmount();
    auto write = [this](double amount) {
        shownAmount = amount;
        return FormatAmount(uint64_t(std::llround(amount)));
    };
    counting.Stop();
    double to = double(held - std::min(held, flyingAmount + UnknownToHim(type)));
    counting = AnimateNumber(*valueText, duration > 0 ? shownAmount : to, to, write, duration);
}

void CurrencyBar::AnimateGain(uint64_t amount, Point origin, bool asStream) {
    constexpr uint64_t chimes = 10;          // that there are
    constexpr float first = 1, each = .15f;  // seconds until the first of a stream lands, and each further one
    const uint64_t icons = std::min<uint64_t>(amount, asStream ? 20 : 10);
    flyingAmount += amount;
    CountToCurrentAmount(0);
    for (uint64_t i = 0; i < icons; i++) {
        auto land = [this, i, share = amount * (i + 1) / icons - amount * i / icons] {
            Sound::Play(Format("UICommon/CoinEff/Coins_Single_{0:00}", i % chimes));
            AddArrivedAmount(share);
        };
        auto* one = Pool::Spawn<UIDummy>(*Template::Find("UIDummy"), *Owner().Parent());  // which never steps aside
        one->Set(type);
        if (asStream) one->FlyInHop(origin, icon->Owner(), first + each * float(i), land);
        else one->Loot(origin, icon->Owner(), land);
    }
}

void CurrencyBar::AddArrivedAmount(uint64_t amount) {
    flyingAmount -= amount;
    lastArrivalTime = Time::RealNow();
    CountToCurrentAmount(.15f);
    popping.Stop();
    popping = Pulse(icon->Owner());
}

bool CurrencyBar::IsAbovePanels() const {
    constexpr double glance = .6;
    return flyingAmount > 0 || Time::RealNow() < lastArrivalTime + glance;
}

void CurrencyBar::Update() { Get<Box>()->Order = IsAbovePanels() ? Wallet::TopOrder : 0; }

Hold CurrencyBar::HideGains(const std::vector<LootData>& rewards) {
    auto place = concealed.insert(concealed.end(), rewards);
    CountAgain(rewards);
    return Hold([place] {
        const std::vector<LootData> shown = std::move(*place);
        concealed.erase(place);
        CountAgain(shown);
    });
}

COMPONENT(CurrencyBar)
