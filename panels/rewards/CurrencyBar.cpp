#include "panels/rewards/CurrencyBar.h"

#include <cmath>

#include "engine/base/Format.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "panels/rewards/UIDummy.h"
#include "panels/rewards/Wallet.h"
#include "save/player/User.h"

CurrencyBar* CurrencyBar::Of(CurrencyType type) {
    CurrencyBar* uppermost = nullptr;
    for (auto* bar : World::Scene().AllBelow<CurrencyBar>())
        if (bar->type == type && bar->IsLive()) uppermost = bar;
    return uppermost;
}

void CurrencyBar::OnWake() {
    icon->Set("Icon/" + NameOf(type));
    Listen(On::ChangeCurrency, &CurrencyBar::OnChangeCurrency);
}

void CurrencyBar::OnEnable() { Count(0); }

void CurrencyBar::OnChangeCurrency(CurrencyType changed) {
    if (changed == type && IsLive()) Count();
}

uint64_t CurrencyBar::Held() const { return Save::User.Currency[type]; }

std::string CurrencyBar::Written(uint64_t amount) const { return MathExtension::Show(double(amount)); }

void CurrencyBar::Count(float seconds) {
    uint64_t held = Held();
    auto write = [this](double amount) {
        shown = amount;
        return Written(uint64_t(std::llround(amount)));
    };
    counting.Stop();
    double to = double(held - std::min(held, inTheAir));
    counting = CountTo(*valueText, seconds > 0 ? shown : to, to, write, seconds);
}

void CurrencyBar::Receive(uint64_t amount, Point from) {
    constexpr uint64_t mostIcons = 10;
    Send(amount, mostIcons, [this, from](UIDummy& one, int, std::function<void()> landed) {
        one.Loot(from, icon->Owner(), std::move(landed));
    });
}

void CurrencyBar::ReceiveStream(uint64_t amount, Point from) {
    constexpr uint64_t mostIcons = 20;
    constexpr float first = 1, each = .15f;  // seconds until the first lands, and each further one
    Send(amount, mostIcons, [this, from](UIDummy& one, int number, std::function<void()> landed) {
        one.Hop(from, icon->Owner(), first + each * float(number), std::move(landed));
    });
}

void CurrencyBar::Send(uint64_t amount, uint64_t mostIcons, const Launch& launch) {
    constexpr uint64_t Chimes = 10;  // that there are
    if (amount == 0) return;
    uint64_t icons = std::min<uint64_t>(amount, mostIcons);
    inTheAir += amount;
    if (!raised) raised = Raise();
    Count(0);
    for (uint64_t i = 0; i < icons; i++) {
        uint64_t share = amount * (i + 1) / icons - amount * i / icons;
        auto* one = Pool::Spawn<UIDummy>(*Template::Find("UIDummy"), Owner());
        one->Set(type);
        launch(*one, int(i), [this, i, share] {
            Sound::Play(Format("UICommon/CoinEff/Coins_Single_{0:00}", i % Chimes));
            Land(share);
        });
    }
}

Hold CurrencyBar::Conceal(const CurrencyData& money) {
    std::vector<Hold> concealed;
    for (auto* bar : World::Scene().AllBelow<CurrencyBar>()) {
        if (bar->type != money.Type || !bar->IsLive()) continue;
        bar->inTheAir += money.Value;
        bar->Count(0);
        concealed.emplace_back([bar = Ref<CurrencyBar>(*bar), amount = money.Value] {
            if (!bar) return;
            bar->inTheAir -= amount;
            if (bar->inTheAir == 0) bar->raised.Release();
            bar->Count();
        });
    }
    return Hold(std::move(concealed));
}

Hold CurrencyBar::Raise() {
    if (auto* wallet = Owner().GetAbove<Wallet>()) return wallet->Raise();
    Get<Box>()->Order = Wallet::AboveAll;
    return Hold([bar = Ref<CurrencyBar>(*this)] {
        if (bar) bar->Get<Box>()->Order = 0;
    });
}

void CurrencyBar::Land(uint64_t share) {
    inTheAir -= share;
    if (inTheAir == 0) Run(Lower(), {}, Segment::Real);
    Count(.15f);
    popping.Stop();
    popping = Swell(icon->Owner());
}

Routine CurrencyBar::Lower() {
    co_await Seconds(.6);
    if (inTheAir == 0) raised.Release();
}

COMPONENT(CurrencyBar)
