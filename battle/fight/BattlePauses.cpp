// How a battle pauses. Each kind of pause stops more than the one before:
//
//     function                   stops                                     used for
//     PauseRoutines()            clock, waves of enemies, abilities, pets  announcements
//     PauseRoutinesAndHeroes()   also the heroes                           countdowns, the time between rounds
//     PauseGameTime()            everything                                panels
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "battle/fighters/SteeringInput.h"
#include "engine/base/Time.h"
#include "engine/world/World.h"
#include "framework/TimingTag.h"

namespace {
ScopedHold Combine(ScopedHold first, ScopedHold second) {
    std::vector<ScopedHold> holds;
    holds.push_back(std::move(first));
    holds.push_back(std::move(second));
    return ScopedHold(std::move(holds));
}

ScopedHold PauseClockWavesAndAbilities() {
    std::vector<ScopedHold> holds;
    for (TimingTag tag : GetEnumValues<TimingTag>()) holds.push_back(Routines::Pause(tag));
    holds.push_back(Routines::Pause(Hero::AllHeroesTag));
    return ScopedHold(std::move(holds));
}

// Changes all heroes until the returned hold is released.
ScopedHold HoldAllHeroes(ScopedHold (*changeHero)(Hero&)) {
    std::vector<ScopedHold> holds;
    for (Hero* hero : Hero::GetAll()) holds.push_back(changeHero(*hero));
    return ScopedHold(std::move(holds));
}
}  // namespace

// Enemies can still attack, so the heroes are invulnerable.
ScopedHold BattleRules::PauseRoutines() {
    return Combine(PauseClockWavesAndAbilities(), HoldAllHeroes([](Hero& hero) { return hero.MakeInvulnerable(); }));
}

ScopedHold BattleRules::PauseRoutinesAndHeroes() {
    return Combine(PauseRoutines(), HoldAllHeroes([](Hero& hero) { return hero.Rooted.SetTemporarily(); }));
}

// Heroes need no protection, because nothing moves. It would also interrupt the player's healing each time a card is
// offered.
ScopedHold BattleRules::PauseGameTime() { return Combine(PauseClockWavesAndAbilities(), Time::Pause()); }

bool BattleRules::IsPaused() { return Time::IsPaused() || Routines::IsPaused(TimingTag::Update); }

// Waits until the player's thumb is back on the joystick, but not for long.
Routine BattleRules::WaitForPlayer() {
    constexpr double maxDuration = .6;  // real seconds
    const Player* player = GetPlayer();
    const Ref<SteeringInput> input = World::Find<SteeringInput>();
    const bool canWalk = player && !player->Rooted && !player->IsDead();
    if (!input || !canWalk) co_return;
    const ScopedHold gamePause = PauseGameTime();
    const double endTime = Time::RealTimeNow() + maxDuration;
    co_await Until([input, endTime] { return input->IsPlayerReady() || Time::RealTimeNow() >= endTime; });
}
