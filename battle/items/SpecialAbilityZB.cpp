/*
 * Runs the activation of a special item, from the player's request to the start of the cooldown.
 * Active() first rejects requests that the battle or the cooldown forbids, then asks the derived
 * class for an obstacle, and only then spends an owned item or offers an ad. Both ways end in
 * ApplyAndStartCooldown(), which calls the effect of the derived class.
 */
#include "battle/items/SpecialAbilityZB.h"

#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "panels/dialogs/ShowToast.h"
#include "save/DataliveManager.h"
#include "services/ads/AdsManager.h"

bool SpecialAbilityZB::AreSpecialItemsEnabled() {
    return DataliveManager::GetActiveContentVariant() == AbTestVariant::A;
}

SpecialAbilityZB* SpecialAbilityZB::FindSpecialItem(SpecialItemType type) {
    for (auto* item : World::GetScene().FindComponentsInChildren<SpecialAbilityZB>())
        if (item->SpecItemType() == type) return item;
    return nullptr;
}

float SpecialAbilityZB::GetCooldownFraction() const {
    const float remainingTime = float(readyAt - Time::Now());
    // With a cooldown of 20 seconds and 5 seconds left, the result is .25. A cooldown of 0 never
    // reaches the division, because no time remains then.
    return remainingTime > 0 ? remainingTime / GetCooldown() : 0;
}

void SpecialAbilityZB::Active() {
    if (!CanPlayerUseSpecialItems() || GetCooldownFraction() > 0) return;
    // This check comes before the payment, so an item without a use at the moment costs neither
    // stock nor an ad.
    if (const char* unavailableReason = FindUnavailableReasonTextKey()) ShowToast(unavailableReason);
    else if (GetOwnedItemCount() > 0) ConsumeItem();
    else ShowAdAndUseItem();
}

bool SpecialAbilityZB::CanPlayerUseSpecialItems() {
    const Player& player = *GetPlayer();
    const bool isBossAnnounced = bool(player.Rooted);
    return !Time::IsPaused() && !isBossAnnounced && !player.IsDead();
}

void SpecialAbilityZB::ConsumeItem() {
    Save::User.DecreaseSpecItem(SpecItemType(), 1);
    Save::MarkRecordsChanged();
    ApplyAndStartCooldown();
}

void SpecialAbilityZB::ApplyAndStartCooldown() {
    readyAt = Time::Now() + GetCooldown();
    ApplySpecialAbility();
}

void SpecialAbilityZB::ShowAdAndUseItem() {
    adPause = BattleRules::GetCurrent().PauseGameTime();
    // The item can be destroyed while the ad is open, so the callback holds a Ref and does nothing
    // if the item is gone.
    auto onAdClosed = [self = Ref<SpecialAbilityZB>(this)](bool isRewardEarned) {
        if (self) self->OnAdClosed(isRewardEarned);
    };
    constexpr const char* adPlacement = "R_SpecItem";
    AdsManager::ShowRewardedAd(onAdClosed, adPlacement);
}

void SpecialAbilityZB::OnAdClosed(bool isRewardEarned) {
    Run(BattleRules::GetCurrent().WaitForPlayer());
    // The hold is released whether or not the reward was earned, otherwise a cancelled ad would
    // leave it in place.
    adPause.Release();
    // The ad takes the place of an owned item, so the stock is not reduced here.
    if (isRewardEarned) ApplyAndStartCooldown();
    else ShowToast("Ads unavailable");
}
