#include "battle/items/SpecialAbilityZB.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "panels/dialogs/ShowToast.h"
#include "save/DataliveManager.h"
#include "services/ads/AdsManager.h"

bool SpecialAbilityZB::AreItemsEnabled() { return DataliveManager::GetActiveContentVariant() == ContentVariant::A; }

SpecialAbilityZB* SpecialAbilityZB::FindItem(SpecialItemType type) {
    for (auto* item : World::GetScene().FindComponentsInChildren<SpecialAbilityZB>())
        if (item->SpecItemType() == type) return item;
    return nullptr;
}

float SpecialAbilityZB::GetCooldownFraction() const {
    float left = float(readyAt - Time::Now());
    return left > 0 ? left / GetCooldown() : 0;
}

void SpecialAbilityZB::Active() {
    bool isBossComing(Player::S()->Rooted);  // items cannot be used while a boss is announced
    if (GetCooldownFraction() > 0 || Time::IsPaused() || isBossComing || Player::S()->IsDead()) return;
    if (const char* reason = FindUnavailableReasonKey()) return ShowToast(reason);
    if (GetCount() < 1) return ShowAdAndUse();
    Save::User.DecreaseSpecItem(SpecItemType(), 1);
    Save::MarkRecordsChanged();
    ApplyAndStartCooldown();
}

void SpecialAbilityZB::ApplyAndStartCooldown() {
    readyAt = Time::Now() + GetCooldown();
    ApplySpecialAbility();
}

void SpecialAbilityZB::ShowAdAndUse() {
    adPause = BattleRules::GetCurrent().PauseGameTime();
    AdsManager::ShowRewardedAd(
        [self = Ref<SpecialAbilityZB>(this)](bool isEarned) {
            if (!self) return;
            self->adPause.Release();
            if (isEarned) self->ApplyAndStartCooldown();
            else ShowToast("Ads unavailable");
        },
        "R_SpecItem");
}
