#pragma once
#include <deque>

#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

// What ApplyAbility tells: somebody learns one level of an ability.
struct ApplyAbilityData {
    int Index = 0;
    bool Active = false;  // given back to him at once and without a word, as when a run goes on
    Ref<Hero> Target;
};

// Everything that one hero has learnt. New levels come in through the event, and one after the other.
class ApplyAbility : public Component {
public:
    Object* posWisp = nullptr;        // where he shoots from
    Object* posEffAbility = nullptr;  // the picture of what he learns rises from here
    Object* posEffText = nullptr;     // and what some of them say beside it
    const Template* effAbility = nullptr;
    FIELDS(posWisp, posEffAbility, posEffText, effAbility)

    // What some abilities add to all others.
    float SizeBonus = 0;          // the largest one counts
    float CooldownReduction = 0;  // as a fraction; the largest one counts
    float DurationFactor = 1;
    Reasons Paused;  // he is the titan: none of them acts but those that TitanKits names

    // What he can do of that kind; nothing if he has not learnt it.
    AbstractAbility* Find(AbilityType type) const;
    // One level, now.
    void Learn(const AbilityEntity& ability);
    // He has picked more than he can do yet.
    bool IsLearning() const { return !waiting.empty(); }

protected:
    void OnWake() override;

private:
    void OnApply(const ApplyAbilityData& data);
    void OnMerge(const AbilityEntity& merged);
    Routine Applying();

    std::map<AbilityType, AbstractAbility*> abilities;
    std::deque<const AbilityEntity*> waiting;
    RoutineHandle applying;
    Hold sign;  // of what he has learnt last; it goes when the next one comes
};
