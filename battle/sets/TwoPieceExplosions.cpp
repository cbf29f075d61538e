// Bonuses for heroes who wear two items of the same set. These sets add an explosion or a fire when a sword disappears
// or a bomb explodes. TwoPieces.cpp contains the other sets. The classes are named after the set and the number of
// items.
#include "battle/attacks/Blasts.h"
#include "battle/sets/AbstractSetEquipmentAbility.h"
#include "framework/Events.h"

namespace {
// Thrown swords explode where they disappear.
class Wukong2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireExplode = nullptr;
    float sizeFireExplodeMul = .6f;
    float explodeDmgMul = .6f;  // added to 1; the explosion causes 160 % of the hero's damage
    FIELDS(fireExplode, sizeFireExplodeMul, explodeDmgMul)

private:
    // This event is posted when a thrown sword disappears.
    void OnWake() override { Listen(On::SetWukong2Ability, &Wukong2Ability::OnSetWukong2Ability); }
    void OnSetWukong2Ability(const HeroActionData& disappearedSword) {
        if (disappearedSword.Source != hero) return;
        const Strike strike = MakeNonCriticalStrike(*hero, hero->Dmg * (1 + explodeDmgMul));
        SpawnBlast(*fireExplode, disappearedSword.Position, strike, sizeFireExplodeMul);
    }
};
COMPONENT(Wukong2Ability);

// The bombs of planes leave fires.
class Swat2Ability : public AbstractSetEquipmentAbility {
public:
    const Template* fireFlame = nullptr;
    float timeExit = 3;  // seconds that a fire burns
    float dmgMul = .4f, sizeMul = 1.2f;
    FIELDS(fireFlame, timeExit, dmgMul, sizeMul)

private:
    // This event is posted when a bomb explodes.
    void OnWake() override { Listen(On::AirBombEvent, &Swat2Ability::OnAirBombEvent); }
    void OnAirBombEvent(const HeroActionData& bomb) {
        if (bomb.Source != hero) return;
        SpawnFlames(*fireFlame, bomb.Position, MakeStrike(*hero, hero->Dmg * dmgMul),
                    {.Size = sizeMul, .Duration = timeExit});
    }
};
COMPONENT(Swat2Ability);
}  // namespace
