#pragma once
#include <deque>

#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

// Keeps the active abilities of a hero in sync with the abilities that the hero has learnt. Compares them in each
// update.
class ApplyAbility : public Component {
public:
    Object* posWisp = nullptr;        // origin of projectiles
    Object* posEffAbility = nullptr;  // parent of the icons of new abilities
    Object* posEffText = nullptr;     // parent of the additional effects of new abilities
    const Template* effAbility = nullptr;
    FIELDS(posWisp, posEffAbility, posEffText, effAbility)

    // Bonuses that some abilities give to all abilities of the hero.
    float SizeBonus = 0;          // only the largest bonus counts
    float CooldownReduction = 0;  // a fraction; only the largest reduction counts
    float DurationFactor = 1;

    static constexpr int NoWeapon = -1;
    // Lets the hero learn the hero's own ability and the ability of the main weapon `weaponId`, which can be
    // `NoWeapon`. With certain star bonuses, the hero's own ability starts at a higher level. Skips abilities that the
    // hero already has or that this battle does not support.
    void LearnStartAbilities(int weaponId);
    void ApplySkill(int weaponId) { LearnStartAbilities(weaponId); }

    // Activates newly learnt abilities and levels, and removes abilities that were merged into an ultimate. Does this
    // immediately instead of in the next update. Returns one ability for each new level, so an ability can occur
    // several times. Returns an empty list while the hero is dead.
    std::vector<const AbilityEntity*> ApplyLearntAbilities();
    // Returns nullptr if the hero has not learnt the ability.
    AbstractAbility* FindAbility(AbilityType type) const;
    // Adds the ability, or raises it by one level.
    void AddOrLevelUpAbility(const AbilityEntity& ability);

protected:
    void OnWake() override { hero = GetComponent<Hero>(); }
    void Update() override;

private:
    void LearnAbilityIfNew(int abilityIndex, int level);
    // Returns how many of the ability's learnt levels are not active yet.
    int CountNewLevels(const AbilityEntity& ability) const;
    void AddAbility(const AbilityEntity& ability);
    void RemoveAbility(const AbilityEntity& ability);
    Routine ShowNewAbilities();
    const Template* IconTemplate() const { return effAbility; }
    Object* IconParent() const { return posEffAbility; }
    Object* EffectParent() const { return posEffText; }
    void ShowIcon(const AbilityEntity& ability);
    void ShowSelectionEffect(const AbilityEntity& ability);

    Hero* hero = nullptr;
    std::map<AbilityType, AbstractAbility*> abilities;
    std::deque<const AbilityEntity*> abilitiesToShow;  // new abilities whose icons have yet to be shown
    RoutineHandle showing;
    ScopedHold latestIcon;  // keeps the icon of the latest ability; a new icon replaces it
};
