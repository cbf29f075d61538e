// The cheats of the menu. Developers press their buttons in the developer panel, and test scripts run them with the
// command `cheat`. The tables at the end have the name, the button and the function of each cheat.
#include "app/workshop/developer/MenuCheats.h"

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

namespace Cheats {
constexpr int GrantedAmount = 10;  // of keys and fragments
constexpr int FlyingIconCount = 20;

void GrantSilverKeys() { Utils::Loot({{CurrencyType::SilverKey, GrantedAmount}}); }
void GrantGoldenKeys() { Utils::Loot({{CurrencyType::GoldenKey, GrantedAmount}}); }
void GrantPetFragments() { Save::User.IncreaseFragment(EquipmentType::Pet, GrantedAmount); }
// Adds the full maximum, however much stamina is left.
void RefillStamina() { Save::User.IncreaseStamina(Constant::MaxStamina); }

void GrantGiftBoxes() {
    constexpr int minCount = 100, maxCount = 299;  // less than a step of the event's pass needs
    Save::Christmas.AddGiftBox(MathExtension::Random(minCount, maxCount));
}

void StartNewPiggyBank() { Save::PiggyBank.StartLoopTimePiggyBank(); }

void SetIdleMinutes(int minutes) {
    // Moves the last collection into the past. For example, 90 minutes set it to one and a half
    // hours before now.
    Save::IdleReward.LastTimeGetIdleReward = UnbiasedTime::UtcNow().AddMinutes(-minutes);
}

void SetHoursAway(int hours) {
    // Counts back from the time when the app was opened, not from now, so the gap between both
    // times is exactly `hours`. Repeating the cheat with the same number doesn't add up.
    Save::General.LastTimeOfflineReward = Save::General.LastTimeOpenApp.AddHours(-hours);
    ReloadMenu();
}

void SetEquipmentLevel(int level) {
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped) continue;
        // The saved level counts from 0, so an entered 10 is stored as 9. Entering 0 or less gives
        // the lowest level, and a number that is too high gives the maximum of this piece, which
        // can differ between pieces.
        piece.Level = std::clamp(level - 1, 0, piece.MaxLevel());
        piece.UpdatePower();
    }
    // Comes after the loop, when all equipped pieces have their new power.
    Save::Hero.UpdatePower();
    ReloadMenu();
}

void UnlockZone(int zone) {
    // Zone ids count from 0. For example, zone 5 completes the ids 0 to 3, so that id 4 is the
    // next one. Zone 1 or less completes nothing, and a number above MaxZone counts as MaxZone.
    const int completedZoneCount = std::min(zone, Constant::MaxZone) - 1;
    for (int zoneId = 0; zoneId < completedZoneCount; zoneId++)
        if (!Save::User.HasCompletedZone(zoneId)) Save::User.CompleteZone(zoneId);
    ReloadMenu();
}

void OpenDuelLobby() {
    constexpr const char* lobby = "UITournamentTest";
    OpenPanel(lobby);
}

// Starts a boss hunt without using a ticket.
void StartBossHunt() {
    const EventRun& run = EventSpec::Get(GameEvent::DailyBoss).Run;
    // The saved zone is replaced only after the scene has accepted the change. Otherwise, the
    // current run keeps its zone.
    const bool isOpening = GetMenuScene()->OpenScene(run.Scene);
    if (!isOpening) return;
    Live::Zone.Clear();
    Live::Zone.SetZone(run.Zone);
}

// Returns null while no diamond counter is visible. DiamondBarCheats uses this as its condition.
CurrencyBar* FindDiamondBar() { return CurrencyBar::FindVisibleCounter(CurrencyType::Diamond); }

// Plays the animation of received diamonds without granting any.
void AnimateDiamondGain() {
    constexpr Point screenCenter;
    // Relies on the bar being visible. RunCheat ensures this, because it checks the condition of
    // the group right before it runs the cheat.
    FindDiamondBar()->AnimateGain(FlyingIconCount, screenCenter, IconArrival::OneByOne);
}
}  // namespace Cheats

// Scripts find a cheat by the first text, so renaming it breaks them, while the second text is
// only the label. Functions without a parameter ignore the entered number. The order here is also
// the order of the buttons.
const CheatGroup MenuCheats = {
    .IsScreenOpen = [] { return GetMenuScene() != nullptr; },
    .Cheats =
        {
            {"SilverKeys", std::to_string(Cheats::GrantedAmount) + " silver keys", Cheats::GrantSilverKeys},
            {"GoldenKeys", std::to_string(Cheats::GrantedAmount) + " golden keys", Cheats::GrantGoldenKeys},
            {"Stamina", "Full stamina", Cheats::RefillStamina},
            {"PetFragments", std::to_string(Cheats::GrantedAmount) + " pet fragments", Cheats::GrantPetFragments},
            {"GiftBoxes", "Snow Lantern gifts", Cheats::GrantGiftBoxes},
            {"PiggyBank", "New piggy bank", Cheats::StartNewPiggyBank},
            {"IdleReward", "Idle for N minutes", Cheats::SetIdleMinutes},
            {"OfflineReward", "Away for N hours", Cheats::SetHoursAway},
            {"LevelEquipment", "Equipped gear to level N", Cheats::SetEquipmentLevel},
            {"Map", "Unlock zone N", Cheats::UnlockZone},
            {"Duel", "Duel against a bot", Cheats::OpenDuelLobby},
            {"DailyBoss", "Boss Hunt", Cheats::StartBossHunt},
        },
};

// A group of its own, because its condition is the visible bar and not the menu.
const CheatGroup DiamondBarCheats = {
    .IsScreenOpen = [] { return Cheats::FindDiamondBar() != nullptr; },
    .Cheats = {{"FlyIcons", std::to_string(Cheats::FlyingIconCount) + " flying icons", Cheats::AnimateDiamondGain}},
};
