#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fighters/Hero.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Throws swords at enemies one after the other.
class AbilityThrowSword : public RepeatingAbility {
public:
    const Template *sword = nullptr, *sword_fire = nullptr, *sword_ice = nullptr, *sword_dragon = nullptr;
    FIELDS(sword, sword_fire, sword_ice, sword_dragon)

private:
    enum Branch { Fiery, Icy, Larger };

    Routine Activate(Evolutions) override {
        auto& config = Tuning();
        co_await Until(
            [this, &config] { return !IsInactive() && !FindTargetsInRadius(config.RadiusThrowKnife).empty(); });
        Evolutions evolutions =
            GetUnlockedEvolutions(Entity->Index);  // the hero may have taken a branch during the wait
        SelectPrefab(evolutions);
        auto targets = FindTargetsInRadius(config.RadiusThrowKnife);
        Sword::FlightParams params{
            .Speed = evolutions[Ultimate] ? config.SpeedThrowKnifeDragon : config.SpeedThrowKnife,
            .Duration =
                GetDuration(evolutions[Ultimate] ? config.Ultimate_ThrowKnife_TimeExit : config.ThrowKnife_TimeExit),
            .FireDamageFactor = evolutions[Fiery] ? config.PerDmgFireThrowKnife : 0,
            .FireDuration = GetDuration(config.ThrowKnife_Flame_TimeExit),
            .HuntsEnemies = evolutions[Ultimate]};
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            Strike strike = MakeStrike(hero->Dmg * Attributes.Dmg);
            strike.Freeze = evolutions[Icy] ? config.TimeIceThrowKnife : 0;
            Sword& blade = Sword::Spawn(*prefab, GetSize(evolutions[Larger] ? config.SizeThrowKnife : 1));
            blade.Launch(strike, {0, 2.5f}, targets[std::min(i, targets.size() - 1)], params);
            blade.OnDisappeared.Connect(*this, &AbilityThrowSword::OnCallbackDestroySword);
            co_await Seconds(config.DelayThrowKnife);
        }
    }
    void OnCallbackDestroySword(const Point& position) { On::SetWukong2Ability.Post({hero, position}); }

    // Selects the template of the swords by the latest evolution.
    void SelectPrefab(const Evolutions& evolutions) {
        if (!prefab) prefab = sword;
        if (evolutions[Fiery] && !previousEvolutions[Fiery]) prefab = sword_fire;
        if (evolutions[Icy] && !previousEvolutions[Icy]) prefab = sword_ice;
        if (evolutions[Ultimate] && !previousEvolutions[Ultimate]) prefab = sword_dragon;
        previousEvolutions = evolutions;
    }
    const Template* prefab = nullptr;
    Evolutions previousEvolutions{};
};
COMPONENT(AbilityThrowSword)
}  // namespace
