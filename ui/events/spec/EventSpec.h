#pragma once
#include "content/seasonal/Difficulty.h"
#include "save/events/EventPeriods.h"
#include "ui/events/spec/EventShops.h"
#include "ui/events/spec/EventTicket.h"
#include "ui/events/spec/EventWindow.h"
#include "ui/events/spec/MissionBoard.h"
#include "ui/events/spec/RewardTrack.h"
#include "ui/menu/TopUp.h"

// How the battle of an event begins.
struct EventRun {
    static constexpr int SideModeZone = 20;  // whose enemies a battle in a scene of its own is measured by

    int Zone = 0;
    std::string Scene;                                 // empty: the map of that zone, played by the campaign's rules
    std::string Lobby;                                 // a panel that takes the ticket and begins the battle itself
    std::function<int(Difficulty)> GetDropMultiplier;  // with it, the player chooses a difficulty first
    std::function<std::vector<LootData>(Difficulty)> GetPrizes;  // for a won run, besides what it collected
    std::function<void()> CountRun = [] {};                      // for missions
};

// What a game of luck brings, and how often somebody wins it in one turn of its event, on average.
struct Prize {
    LootData Reward;
    double ExpectedCount = 1;
};

// All that tells one event from another, the passes aside. The screens are the same for all and read this.
struct EventSpec {
    std::string Name;        // of its main screen, as ShowUI and HideUI tell it
    std::string ScreenPath;  // the path of that screen
    std::string SeasonPath;  // that of the panel with its pass
    EventWindow Window;
    EventTicket Ticket;
    std::optional<TopUp> MoreTickets;
    EventRun Run;
    std::function<std::string()> GetTokenIcon;
    std::optional<RewardTrack> Track;
    MissionBoard Missions;
    PackageShop Packages;
    std::optional<CurrencyShop> Shop;
    std::function<std::vector<Prize>()> GetPrizes;  // of a game of luck; nothing without one

    static bool Exists(GameEvent event);  // also before the tables are loaded
    static const EventSpec& Get(GameEvent event);
    // All but the passes.
    static const std::map<GameEvent, EventSpec>& GetAll();
};

// Makes an event's description known; each stands in a file of its own.
struct EventDescription {
    EventDescription(GameEvent event, EventSpec (*describe)());
};
