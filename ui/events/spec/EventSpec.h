#pragma once
#include "content/seasonal/Difficulty.h"
#include "save/events/EventPeriods.h"
#include "ui/events/spec/EventShops.h"
#include "ui/events/spec/EventTicket.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/MissionBoard.h"
#include "ui/events/spec/RewardTrack.h"
#include "ui/menu/TopUp.h"

// Settings for the battles of an event, such as the scene, the strength of the enemies, and the prizes.
struct EventRun {
    // Some events have their own battle scene. The enemies in these scenes are as strong as in this campaign zone.
    static constexpr int ReferenceZone = 20;

    int Zone = 0;  // zone whose map the battle uses; if `Scene` is set, only determines the strength of the enemies
    // Scene of the battle. Empty = the map of `Zone`, with the rules of the campaign.
    std::string Scene;
    // Panel that opens before a battle, spends the ticket, and starts the battle. Empty = none.
    std::string Lobby;
    std::function<int(Difficulty)> GetDropMultiplier;            // if set, the player first chooses a difficulty
    std::function<std::vector<LootData>(Difficulty)> GetPrizes;  // additional prizes for a win
    std::function<void()> CountRun = [] {};                      // counts the run for missions

    bool UsesCampaignMap() const { return Scene.empty(); }
    bool HasDifficulties() const { return GetDropMultiplier != nullptr; }
};

// A prize of a game of chance. Also stores how often a player wins it on average in one event period.
struct Prize {
    LootData Reward;
    double ExpectedCount = 1;
};

// Describes an event for the screens that all events share.
struct EventSpec {
    std::string Name;           // name of the main screen in the events On::ShowUI and On::HideUI
    std::string ScreenPath;     // template of the main screen
    std::string PassPanelPath;  // template of the panel with the pass
    EventTimeWindow Window;
    EventTicket Ticket;
    std::optional<TopUp> TicketTopUp;
    EventRun Run;
    std::function<std::string()> GetTokenIcon;
    std::optional<RewardTrack> Track;
    MissionBoard Missions;
    PackageShop Packages;
    std::optional<CurrencyShop> Shop;
    std::function<std::vector<Prize>()> GetPrizes = [] { return std::vector<Prize>(); };  // only for games of chance

    static bool Exists(GameEvent event);  // can be called before the tables are loaded
    static const EventSpec& Get(GameEvent event);
    // Returns all events. Battle passes are not included.
    static const std::map<GameEvent, EventSpec>& GetAll();
};

// Registers the description of an event.
struct EventDescription {
    EventDescription(GameEvent event, EventSpec (*describe)());
};
