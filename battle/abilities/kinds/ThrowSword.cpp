// Throws swords at enemies one after the other.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fighters/Hero.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
class AbilityThrowSword : public AbilityCycle {
public:
    const Template *sword = nullptr, *sword_fire = nullptr, *sword_ice = nullptr, *sword_dragon = nullptr;
    FIELDS(sword, sword_fire, sword_ice, sword_dragon)

private:
    enum Branch { Fiery, Icy, Larger };

    Routine Activate(Evolutions) override {
        auto& t = Tuning();
        co_await Until([this, &t] { return !IsInactive() && !FindTargetsInRadius(t.RadiusThrowKnife).empty(); });
        Evolutions has = GetEvolutions(Entity->Index);  // may have changed during the wait
        Forge(has);
        auto targets = FindTargetsInRadius(t.RadiusThrowKnife);
        Sword::FlightParams how{
            .Speed = has[Ultimate] ? t.SpeedThrowKnifeDragon : t.SpeedThrowKnife,
            .Duration = GetDuration(has[Ultimate] ? t.Ultimate_ThrowKnife_TimeExit : t.ThrowKnife_TimeExit),
            .FireDamageFactor = has[Fiery] ? t.PerDmgFireThrowKnife : 0,
            .FireDuration = GetDuration(t.ThrowKnife_Flame_TimeExit),
            .HuntsEnemies = has[Ultimate]};
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            Strike strike = MakeStrike(hero->Dmg * Attributes.Dmg);
            strike.Freeze = has[Icy] ? t.TimeIceThrowKnife : 0;
            Sword& blade = Sword::Spawn(*looks, GetSize(has[Larger] ? t.SizeThrowKnife : 1));
            blade.Launch(strike, {0, 2.5f}, targets[std::min(i, targets.size() - 1)], how);
            blade.OnDisappeared.Connect(*this, &AbilityThrowSword::OnCallbackDestroySword);
            co_await Seconds(t.DelayThrowKnife);
        }
    }
    void OnCallbackDestroySword(const Point& where) { On::SetWukong2Ability.Post({hero, where}); }

    // Selects the look of the swords by the latest evolution.
    void Forge(const Evolutions& has) {
        if (!looks) looks = sword;
        if (has[Fiery] && !had[Fiery]) looks = sword_fire;
        if (has[Icy] && !had[Icy]) looks = sword_ice;
        if (has[Ultimate] && !had[Ultimate]) looks = sword_dragon;
        had = has;
    }
    const Template* looks = nullptr;
    Evolutions had{};
};
COMPONENT(AbilityThrowSword)
}  // namespace
