#pragma once
#include <functional>

#include "content/Loot.h"
#include "ui/menu/Destination.h"

// The current state of a mission. If the mission has several targets, describes the next target with an unclaimed
// reward.
struct EventMission {
    int Id = 0;
    std::string Term;  // translation key of the description
    int64_t Value = 0, Target = 1;
    LootData Reward;
    bool IsFullyClaimed = false;  // whether all rewards were claimed
    MenuScreen TargetScreen = MenuScreen::None;
    std::string Kind;        // type of the player action that is counted
    int64_t LastTarget = 1;  // target that completes the mission

    bool CanClaim() const { return !IsFullyClaimed && Value >= Target; }
    double GetProgress() const { return double(Value) / double(Target); }
};

// The missions of an event.
struct MissionBoard {
    std::function<std::vector<EventMission>()> GetMissions;  // in the order of the table
    std::function<void(int id)> MarkClaimed;                 // marks the next reward as claimed
    std::function<void()> OnClaimed;                         // called after a claim
    std::function<void(int id)> OnGoPressed = [](int) {};    // called when the player presses a Go button
    std::string Source;
    bool IsTiered = false;  // whether missions have several targets

    // Returns the missions in display order. Missions with a reward to claim come first, completed missions last. If
    // missions have several targets, those that are closest to the next target come first.
    std::vector<EventMission> GetSortedMissions() const;
    bool HasUnclaimedReward() const;
    // Grants the next reward of a mission if the player can claim it.
    void ClaimReward(int missionId) const;
};
