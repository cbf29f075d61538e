#pragma once
#include "content/Pass.h"
#include "save/Loot.h"
#include "save/events/EventPeriods.h"

// The folder `definitions` has a file for each event. The storage keys and cloud names of records must never change,
// even if they do not match the name of the event.
EventDefinition DefineBattleFood();
EventDefinition DefineChristmas();
EventDefinition DefineHalloween();
EventDefinition DefineDailyBoss();
EventDefinition DefineTitan();
EventDefinition DefineNewHero();
EventDefinition DefineBingo();
EventDefinition DefineWheel();
EventDefinition DefineBattlePass();
EventDefinition DefineHeroPass();

// The following functions are shared by these definitions.

using ActionCounters = std::map<PlayerAction, std::function<void(int64_t)>>;

// Returns functions that add player actions to the progress of missions. `addProgress` is a method of the record.
template <class Record, class RecordBase, NamedEnum Mission, class Amount>
ActionCounters CreateActionCounters(Record& record, void (RecordBase::*addProgress)(Mission, Amount),
                                    const std::map<PlayerAction, std::type_identity_t<Mission>>& missions) {
    ActionCounters counters;
    for (auto& [action, countedMission] : missions)
        counters[action] = [&record, addProgress, mission = countedMission](int64_t amount) {
            (record.*addProgress)(mission, Amount(amount));
        };
    return counters;
}

// Returns the counters for missions of the pizza, bingo and wheel events.
template <class Record, class RecordBase, NamedEnum Mission>
ActionCounters CreateCommonActionCounters(Record& record, void (RecordBase::*addProgress)(Mission, int)) {
    return CreateActionCounters(record, addProgress,
                                {{PlayerAction::Login, Mission::Login},
                                 {PlayerAction::DefeatEnemy, Mission::KillEnemy},
                                 {PlayerAction::PlayBattle, Mission::StartBattle},
                                 {PlayerAction::OpenChest, Mission::GachaChest}});
}

// Returns the unclaimed rewards of a pass up to `reachedStep`, and marks them as claimed. `track` selects the free or
// the premium rewards.
template <class Steps>
std::vector<LootData> ClaimPassRewards(const Steps& steps, std::vector<LootData> PassStepEntity::*track,
                                       int reachedStep, int& claimedStep) {
    std::vector<LootData> rewards;
    while (claimedStep < reachedStep) {
        claimedStep++;
        std::ranges::copy(steps[claimedStep].*track, std::back_inserter(rewards));
    }
    return rewards;
}

template <class Pass, class Steps>
void GrantPassRewards(Pass& pass, const Steps& steps, int reachedStep, bool hasPremium) {
    std::vector<LootData> rewards = ClaimPassRewards(steps, &PassStepEntity::Free, reachedStep, pass.ReceivedFree);
    if (hasPremium)
        std::ranges::copy(ClaimPassRewards(steps, &PassStepEntity::Premium, reachedStep, pass.ReceivedPremium),
                          std::back_inserter(rewards));
    Utils::GrantUnclaimedRewards(rewards);
}

template <class Mission, class Row>
bool HasUnclaimedReward(const Mission& mission, const Row& row) {
    const bool hasTargetLeft = mission.Claim < int(row.Targets.size());
    return hasTargetLeft && mission.Value >= row.Targets[mission.Claim];
}

// Grants the unclaimed rewards of all reached mission targets.
template <class EventMissions, class MissionTable>
void GrantMissionRewards(EventMissions& eventMissions, const MissionTable& missionTable) {
    std::vector<LootData> rewards;
    for (auto& missionRow : missionTable) {
        auto* mission = eventMissions.GetMission(missionRow.Id);
        if (!mission) continue;
        int& claimedTargetCount = mission->Claim;
        while (HasUnclaimedReward(*mission, missionRow)) {
            rewards.push_back(missionRow.Rewards[claimedTargetCount]);
            claimedTargetCount++;
        }
    }
    Utils::GrantUnclaimedRewards(rewards);
}

// Notifies listeners that the player has bought a package in the pizza, bingo or wheel event. On::OnChangePizza is
// posted for all three events, despite its name.
void PostPackageBought(int packageId);
