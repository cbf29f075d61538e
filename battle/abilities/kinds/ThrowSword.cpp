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
    enum Branch { Fiery, Icy, Larger };  // improvements that the player can choose

    // Waits until a target is in range. Then throws one sword at each target, and all remaining swords at the last one.
    Routine Activate(Evolutions) override {
        co_await Until([this] { return IsUsable() && !FindTargets().empty(); });
        const std::vector<Ref<Collider>> targets = FindTargets();
        const size_t lastTarget = targets.size() - 1;
        const Evolutions evolutions = GetUnlockedEvolutions();  // may have changed during the wait
        UpdateSwordPrefab(evolutions);
        const Sword::FlightParams flightParams = GetFlightParams(evolutions);
        for (size_t swordIndex = 0; swordIndex < size_t(Attributes.Number); swordIndex++) {
            ThrowSword(targets[std::min(swordIndex, lastTarget)], flightParams, evolutions);
            co_await Seconds(Tuning().DelayThrowKnife);
        }
    }

    void ThrowSword(Ref<Collider> target, const Sword::FlightParams& flightParams, const Evolutions& evolutions) {
        constexpr Vec startOffset{0, 2.5f};  // relative to the hero
        Strike strike = MakeStrike(hero->Dmg * Attributes.Dmg);
        strike.Freeze = evolutions[Icy] ? Tuning().TimeIceThrowKnife : 0;
        Sword& newSword = Sword::Spawn(*swordPrefab, GetSize(evolutions[Larger] ? Tuning().SizeThrowKnife : 1));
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
    // Announces where a sword has disappeared. A set of equipment creates an explosion there (see `Wukong2Ability`).
    void OnCallbackDestroySword(const Point& position) { On::SetWukong2Ability.Post({hero, position}); }
    // Makes the swords look like the evolution that the hero has taken last.
    void UpdateSwordPrefab(const Evolutions& evolutions) {
        auto isNew = [&](int evolution) { return evolutions[evolution] && !knownEvolutions[evolution]; };
        if (!swordPrefab) swordPrefab = sword;
        if (isNew(Fiery)) swordPrefab = sword_fire;
        if (isNew(Icy)) swordPrefab = sword_ice;
        if (isNew(Ultimate)) swordPrefab = sword_dragon;
        knownEvolutions = evolutions;
    }
    const Template* swordPrefab = nullptr;  // current look of the swords
    Evolutions knownEvolutions{};           // the evolutions at the previous activation
};
COMPONENT(AbilityThrowSword);
}  // namespace
