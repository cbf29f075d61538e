#pragma once
#include <functional>

#include "content/Loot.h"
#include "ui/menu/Destination.h"

// A mission as it stands: of one with several targets, the target whose reward comes next.
struct EventMission {
    int Id = 0;
    std::string Term;  // says what to do, with the target in it
    int64_t Value = 0, Target = 1;
    LootData Reward;
    bool IsDone = false;  // every reward was taken
    Destination LeadsTo = Destination::None;
    std::string Kind;        // of what has to be done
    int64_t LastTarget = 1;  // after which it is done

    bool CanClaim() const { return !IsDone && Value >= Target; }
};

// The missions of an event.
struct MissionBoard {
    std::function<std::vector<EventMission>()> GetMissions;  // in the order of their table
    std::function<void(int id)> MarkClaimed;                 // that the next reward was taken
    std::function<void()> OnClaimed;                         // tells who listens
    std::function<void(int id)> OnGoPressed = [](int) {};    // the same for a Go button
    std::string Source;
    bool IsTiered = false;            // its missions have several targets
    bool GoClosesMainScreen = false;  // even a Go that leads nowhere closes the main screen below the season

    // As the screen lists them: what can be claimed first, what is done last.
    std::vector<EventMission> GetSortedMissions() const;
    bool HasReward() const;
    // Gives the next reward of a mission, if it is due.
    void Claim(int missionId) const;
};
