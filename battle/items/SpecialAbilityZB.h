#pragma once
#include "engine/world/Object.h"
#include "save/player/User.h"

// An item that the player carries from battle to battle and uses with one tap. Then it has to rest.
class SpecialAbilityZB : public Component {
public:
    // Whether the battles of this player have items in place of experience.
    static bool AreEnabled();
    // The one of that kind in this battle; nothing if there is none.
    static SpecialAbilityZB* Find(SpecialItemType type);

    virtual SpecialItemType SpecItemType() const = 0;
    // How many the player has left.
    int GetCount() const { return Save::User.SpecItem[SpecItemType()]; }
    // The part of its rest that is still to come: 1 just after a use, 0 when it is ready.
    float GetCooldownFraction() const;
    // Uses one. When none is left, an ad pays for one use. Nothing happens while it rests, while the battle stands
    // still, or for a fallen hero.
    void Active();

protected:
    // Seconds from one use to the next.
    virtual float GetCooldown() const = 0;
    virtual void ApplySpecialAbility() = 0;
    // Why it would be wasted just now, as a term; nothing if it would not.
    virtual const char* FindReasonNotToUse() const { return nullptr; }

private:
    void UseOne();
    void UseAfterAd();

    double readyAt = 0;  // by the clock of the game
    Hold adPause;        // an ad; the battle waits for it
};
