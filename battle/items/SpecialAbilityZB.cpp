#include "battle/items/SpecialAbilityZB.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "panels/dialogs/Tell.h"
#include "save/DataliveManager.h"
#include "services/ads/AdsManager.h"

bool SpecialAbilityZB::AreInUse() { return DataliveManager::GetVariant() == ContentVariant::A; }

SpecialAbilityZB* SpecialAbilityZB::Of(SpecialItemType type) {
    for (auto* item : World::GetScene().FindAllInChildren<SpecialAbilityZB>())
        if (item->SpecItemType() == type) return item;
    return nullptr;
}

float SpecialAbilityZB::CooldownLeft() const {
    float left = float(readyAt - Time::Now());
    return left > 0 ? left / Cooldown() : 0;
}

void SpecialAbilityZB::Active() {
    bool isBossComing(Player::S()->Rooted);  // it would be wasted on him
    if (CooldownLeft() > 0 || Time::IsPaused() || isBossComing || Player::S()->IsDead()) return;
    if (const char* reason = WhyNot()) return Tell(reason);
    if (CurrentStack() < 1) return UseForAnAd();
    Save::User.DecreaseSpecItem(SpecItemType(), 1);
    Save::MarkChanged();
    Use();
}

void SpecialAbilityZB::Use() {
    readyAt = Time::Now() + Cooldown();
    ApplySpecialAbility();
}

void SpecialAbilityZB::UseForAnAd() {
    watching = BattleRules::S().PauseWithClock();
    AdsManager::ShowRewardedAd(
        [me = Ref<SpecialAbilityZB>(this)](bool isEarned) {
            if (!me) return;
            me->watching.Release();
            if (isEarned) me->Use();
            else Tell("Ads unavailable");
        },
        "R_SpecItem");
}
