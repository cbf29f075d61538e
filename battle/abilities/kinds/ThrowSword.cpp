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

    // Waits until a target is in range. Reads the evolutions again after that, because they may have changed.
    Routine Activate(Evolutions) override {
        co_await Until([this] { return IsUsable() && !FindTargets().empty(); });
        co_await ThrowSwordAtEachTarget(GetUnlockedEvolutions(Entity->Index));
    }

    // Throws one sword at each target, and all remaining swords at the last target.
    Routine ThrowSwordAtEachTarget(Evolutions evolutions) {
        UpdateSwordPrefab(evolutions);
        const std::vector<Ref<Collider>> targets = FindTargets();
        const Sword::FlightParams flightParams = GetFlightParams(evolutions);
        for (size_t swordIndex = 0; swordIndex < size_t(Attributes.Number); swordIndex++) {
            const bool hasOwnTarget = swordIndex < targets.size();
            ThrowSword(hasOwnTarget ? targets[swordIndex] : targets.back(), flightParams, evolutions);
            co_await Seconds(Tuning().DelayThrowKnife);
        }
    }

    void ThrowSword(Ref<Collider> target, const Sword::FlightParams& flightParams, const Evolutions& evolutions) {
        constexpr Vec startOffset{0, 2.5f};  // relative to the hero
        const float largerSize = Tuning().SizeThrowKnife;
        Strike strike = MakeStrike(hero->Dmg * Attributes.Dmg);
        strike.Freeze = evolutions[Icy] ? Tuning().TimeIceThrowKnife : 0;
        Sword& newSword = Sword::Spawn(*swordPrefab, GetSize(evolutions[Larger] ? largerSize : 1));
        newSword.Launch(strike, startOffset, target, flightParams);
        newSword.OnDisappeared.Connect(*this, &AbilityThrowSword::OnCallbackDestroySword);
    }

    std::vector<Ref<Collider>> FindTargets() const { return FindTargetsInRadius(Tuning().RadiusThrowKnife); }

    Sword::FlightParams GetFlightParams(const Evolutions& evolutions) const {
        auto& config = Tuning();
        bool isUltimate = evolutions[Ultimate];
        return {.Speed = isUltimate ? config.SpeedThrowKnifeDragon : config.SpeedThrowKnife,
                .Duration = GetDuration(isUltimate ? config.Ultimate_ThrowKnife_TimeExit : config.ThrowKnife_TimeExit),
                .FireDamageFactor = evolutions[Fiery] ? config.PerDmgFireThrowKnife : 0,
                .FireDuration = GetDuration(config.ThrowKnife_Flame_TimeExit),
                .HuntsEnemies = isUltimate};
    }
    void OnCallbackDestroySword(const Point& position) { On::SetWukong2Ability.Post({hero, position}); }

    // Makes the swords look like the latest evolution.
    void UpdateSwordPrefab(const Evolutions& evolutions) {
        if (!swordPrefab) swordPrefab = sword;
        if (evolutions[Fiery] && !previousEvolutions[Fiery]) swordPrefab = sword_fire;
        if (evolutions[Icy] && !previousEvolutions[Icy]) swordPrefab = sword_ice;
        if (evolutions[Ultimate] && !previousEvolutions[Ultimate]) swordPrefab = sword_dragon;
        previousEvolutions = evolutions;
    }
    const Template* swordPrefab = nullptr;
    Evolutions previousEvolutions{};
};
COMPONENT(AbilityThrowSword);
}  // namespace
