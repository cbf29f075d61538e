// The cheats of the menu. They grant currency, move dates into the past, and start battles. The table at the end has
// the button of each cheat. Some functions keep their established names, even if these are misspelled.
#include "app/workshop/developer/Cheats.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "panels/UISceneLoader.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"
#include "save/events/Christmas.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"
#include "ui/events/spec/EventSpec.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
bool IsMenuOpen() { return GetMenuScene(); }

constexpr int GrantedAmount = 10;  // of keys and fragments

void CheateSilverKey() { Utils::Loot({{CurrencyType::SilverKey, GrantedAmount}}); }
void CheateGoldenKey() { Utils::Loot({{CurrencyType::GoldenKey, GrantedAmount}}); }
void CheateStamina() { Save::User.IncreaseStamina(Constant::MaxStamina); }
void GrantPetFragments() { Save::User.IncreaseFragment(EquipmentType::Pet, GrantedAmount); }
void GrantGiftBoxes() { Save::Christmas.AddGiftBox(MathExtension::Random(100, 299)); }
void StartNewPiggyBank() { Save::PiggyBank.StartLoopTimePiggyBank(); }

void SetIdleMinutes(int minutes) {
    Save::IdleReward.LastTimeGetIdleReward = UnbiasedTime::UtcNow().AddMinutes(-minutes);
}

void CheatOfflineReward(int hours) {
    Save::General.LastTimeOfflineReward = Save::General.LastTimeOpenApp.AddHours(-hours);
    ReloadMenu();
}

// `level` counts from 1, as on the screen.
void CheatLevelEquipment(int level) {
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped) continue;
        piece.Level = std::clamp(level - 1, 0, piece.MaxLevel());
        piece.UpdatePower();
    }
    Save::Hero.UpdatePower();
    ReloadMenu();
}

// Unlocks a zone by completing all zones before it. `zone` counts from 1.
void CheatMap(int zone) {
    const int completedZoneCount = std::min(zone, Constant::MaxZone) - 1;
    for (int zoneId = 0; zoneId < completedZoneCount; zoneId++)
        if (!Save::User.HasCompletedZone(zoneId)) Save::User.CompleteZone(zoneId);
    ReloadMenu();
}

// Opens the lobby for a duel against the first bot.
void JoinTournament() { OpenPanel("UITournamentTest"); }

// Starts a boss hunt without using a ticket.
void StartBossHunt() {
    const EventRun& run = EventSpec::Get(GameEvent::DailyBoss).Run;
    const bool isOpening = GetMenuScene()->OpenScene(run.Scene);
    if (!isOpening) return;
    Live::Zone.Clear();
    Live::Zone.SetZone(run.Zone);
}

CurrencyBar* FindDiamondBar() { return CurrencyBar::FindVisibleCounter(CurrencyType::Diamond); }
bool IsDiamondBarVisible() { return FindDiamondBar(); }

// Plays the animation of received diamonds without granting any.
void AnimateDiamondGain() {
    constexpr uint64_t iconCount = 20;
    constexpr Point screenCenter;
    FindDiamondBar()->AnimateGain(iconCount, screenCenter, IconArrival::OneByOne);
}
}  // namespace

const CheatGroup MenuCheats = {
    IsMenuOpen,
    {
        {"SilverKeys", std::to_string(GrantedAmount) + " silver keys", CheateSilverKey},
        {"GoldenKeys", std::to_string(GrantedAmount) + " golden keys", CheateGoldenKey},
        {"Stamina", "Full stamina", CheateStamina},
        {"PetFragments", std::to_string(GrantedAmount) + " pet fragments", GrantPetFragments},
        {"GiftBoxes", "Snow Lantern gifts", GrantGiftBoxes},
        {"PiggyBank", "New piggy bank", StartNewPiggyBank},
        {"IdleReward", "Idle for N minutes", SetIdleMinutes},
        {"OfflineReward", "Away for N hours", CheatOfflineReward},
        {"LevelEquipment", "Equipped gear to level N", CheatLevelEquipment},
        {"Map", "Unlock zone N", CheatMap},
        {"Duel", "Duel against a bot", JoinTournament},
        {"DailyBoss", "Boss Hunt", StartBossHunt},
    },
};

const CheatGroup DiamondBarCheats = {IsDiamondBarVisible, {{"FlyIcons", "20 flying icons", AnimateDiamondGain}}};
