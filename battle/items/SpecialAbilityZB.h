#pragma once
#include "engine/world/Object.h"
#include "save/player/User.h"

// Base class for items that the player owns in limited numbers and activates during a battle. Each item has a cooldown.
class SpecialAbilityZB : public Component {
public:
    // Whether special items exist in the player's variant of the game, which an A/B test has assigned. In this variant,
    // special items replace the experience that heroes gain in battles.
    static bool AreSpecialItemsEnabled();
    // Returns the item of this type in the current battle, or nullptr.
    static SpecialAbilityZB* FindSpecialItem(SpecialItemType type);

    virtual SpecialItemType SpecItemType() const = 0;
    // Returns the number of items that the player has left.
    int GetOwnedItemCount() const { return Save::User.SpecItem[SpecItemType()]; }
    // Returns the remaining fraction of the cooldown: 1 right after use, 0 when ready.
    float GetCooldownFraction() const;
    // Uses one item, or shows an ad if the player has none left. Does nothing while the item cannot be used, for
    // example during the cooldown.
    void Active();

protected:
    // Returns the cooldown in seconds.
    virtual float GetCooldown() const = 0;
    virtual void ApplySpecialAbility() = 0;
    // Returns the text key of the reason why the item cannot be used at the moment, or nullptr if it can be used.
    virtual const char* FindUnavailableReasonTextKey() const { return nullptr; }

private:
    // Whether the battle currently allows items. False while a boss is announced.
    static bool CanPlayerUseSpecialItems();
    void ConsumeItem();
    void ApplyAndStartCooldown();
    void ShowAdAndUseItem();
    void OnAdClosed(bool isRewardEarned);

    double readyAt = 0;  // game time at which the item can be used again
    ScopedHold adPause;  // pauses the battle during an ad
};
