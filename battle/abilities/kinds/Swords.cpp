// Swords that are thrown at enemies one by one, and swords that burst out in a ring.
#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/ApplyAbility.h"
#include "battle/attacks/Sword.h"
#include "battle/fighters/Hero.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
// Throws swords at nearby enemies one by one, or sends a whole ring of them out at once. Both
// abilities take their swords from the pool through Make, describe the flight in a Sword::Flight
// and start it with Draw. The thrower first waits for a target and pauses after each sword; when
// one is gone, it posts the place as an event. The ring needs neither targets nor pauses.
Sword& Make(const Template& looks, float size) {
    auto& sword = *Pool::Spawn<Sword>(looks, World::Scene());
    sword.Owner().Scale = {size, size};
    return sword;
}

class AbilityThrowSword : public AbilityCycle {
public:
    const Template *sword = nullptr, *sword_fire = nullptr, *sword_ice = nullptr, *sword_dragon = nullptr;
    FIELDS(sword, sword_fire, sword_ice, sword_dragon)

private:
    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        Forge(has);
        co_await Until([this, &t] { return !host->Paused && !Near(t.RadiusThrowKnife).empty(); });
        // The list must not be empty, which is what the wait above checks for: with no targets,
        // `targets.size() - 1` below would wrap round to a huge index. It is made once, so enemies
        // who arrive during the throws are not considered.
        auto targets = Near(t.RadiusThrowKnife);
        Sword::Flight how{.Speed = has[3] ? t.SpeedThrowKnifeDragon : t.SpeedThrowKnife,
                          .Seconds = GetDuration(has[3] ? t.Ultimate_ThrowKnife_TimeExit : t.ThrowKnife_TimeExit),
                          .Fire = has[0] ? t.PerDmgFireThrowKnife : 0,
                          .FireSeconds = GetDuration(t.ThrowKnife_Flame_TimeExit),
                          .Hunts = has[3]};
        for (size_t i = 0; i < size_t(Attributes.Number); i++) {
            // Built anew for each sword, so a change of the hero's damage between two throws
            // counts for the later ones.
            Strike strike = StrikeOf(hero->Dmg * Attributes.Dmg);
            strike.Freeze = has[1] ? t.TimeIceThrowKnife : 0;
            Sword& blade = Make(*looks, GetSize(has[2] ? t.SizeThrowKnife : 1));
            // Swords left over go to the last target: five swords and two targets give the indices
            // 0, 1, 1, 1, 1.
            blade.Draw(strike, {0, 2.5f}, targets[std::min(i, targets.size() - 1)], how);
            blade.Gone.Then(*this, &AbilityThrowSword::OnCallbackDestroySword);
            co_await Seconds(t.DelayThrowKnife);
        }
    }
    void OnCallbackDestroySword(const Point& where) { On::SetWukong2Ability.Post(where); }

    // They look like what they have become last.
    void Forge(const Evolutions& has) {
        if (!looks) looks = sword;
        // Only an evolution that is new since the last call changes the look, so taking ice after
        // fire keeps the ice look. If several are new at once, the lowest line wins. `had` must be
        // updated after these checks, or nothing would count as new.
        if (has[0] && !had[0]) looks = sword_fire;
        if (has[1] && !had[1]) looks = sword_ice;
        if (has[3] && !had[3]) looks = sword_dragon;
        had = has;
    }
    const Template* looks = nullptr;
    Evolutions had{};
};
COMPONENT(AbilityThrowSword)

class AbilityExplodeSword : public AbilityCycle {
public:
    const Template *sword = nullptr, *swordSupreme = nullptr;
    float swordDuration = 2, radius = 2.5f;
    FIELDS(sword, swordSupreme, swordDuration, radius)

private:
    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        Strike strike = StrikeOf(GetBaseDmg());
        strike.Freeze = has[0] ? GetDuration(1) : 0;
        Sword::Flight how{.Speed = t.SpeedExplodeSword,
                          .Seconds = GetDuration(has[3] ? t.ExplodeSword_SwordSupremeTimeExit : swordDuration),
                          .Fire = has[1] ? 1.f : 0,
                          .FireSeconds = GetDuration(1),
                          .Bounces = has[3]};
        int number = Attributes.Number + (has[3] ? t.ExplodeSword_SwordExtraSupreme : 0);
        for (int i = 0; i < number; i++) {
            // Spreads the swords evenly, starting at 90 degrees: four of them get 90, 180, 270 and
            // 360. The same direction turns the blade and moves its starting point out by
            // `radius`.
            auto way = Direction::FromDegrees(90 + 360.f / float(number) * float(i));
            auto& blade = Make(has[3] ? *swordSupreme : *sword, GetSize(has[2] ? t.SizeExplodeElvolve : 1));
            blade.Owner().Rotation = way.Degrees();
            blade.Draw(strike, Vec{0, .37f} + way * radius, {}, how);
        }
        co_return;
    }
};
COMPONENT(AbilityExplodeSword)
}  // namespace
