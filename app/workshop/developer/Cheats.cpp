// The cheats of the developer menu. `cheats` at the end lists all of them, with the screens on which they are
// available. Cheats whose label contains no `N` ignore the entered number.
#include "app/workshop/developer/Cheats.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "modes/tournament/duel/TournamentGameManager.h"
#include "panels/UISceneLoader.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"
#include "save/events/Christmas.h"
#include "save/events/Wheel.h"
#include "save/player/Equipments.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "save/store/IdleReward.h"
#include "save/store/PiggyBank.h"
#include "ui/battle/wheel/UILuckySpinWheel.h"
#include "ui/events/wheel/UIWheelOfFortuneSpin.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
bool IsInMenu() { return GetMenuScene(); }

void CheateSilverKey(int) { Utils::Loot({{CurrencyType::SilverKey, 10}}, ""); }
void CheateGoldenKey(int) { Utils::Loot({{CurrencyType::GoldenKey, 10}}, ""); }
void CheateStamina(int) { Save::User.IncreaseStamina(Constant::MaxStamina); }
void CheatFragmentPet(int) { Save::User.IncreaseFragment(EquipmentType::Pet, 10); }
void CheatGiftBoxes(int) { Save::Christmas.AddGiftBox(MathExtension::Random(100, 299)); }
void CheatPiggyBank(int) { Save::PiggyBank.StartLoopTimePiggyBank(); }

void CheatIdleReward(int minutes) {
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

// Completes all zones before `zone`, which counts from 1.
void CheatMap(int zone) {
    const int completedZoneCount = std::min(zone, Constant::MaxZone) - 1;
    for (int zoneId = 0; zoneId < completedZoneCount; zoneId++)
        if (!Save::User.HasCompletedZone(zoneId)) Save::User.CompleteZone(zoneId);
    ReloadMenu();
}

bool HasDiamondBar() { return CurrencyBar::FindVisibleCounter(CurrencyType::Diamond); }

// Plays the animation of received diamonds without granting any.
void AnimateDiamondGain(int) {
    constexpr uint64_t iconCount = 20;
    constexpr Point screenCenter;
    CurrencyBar& diamondCounter = *CurrencyBar::FindVisibleCounter(CurrencyType::Diamond);
    diamondCounter.AnimateGain(iconCount, screenCenter, IconArrival::OneByOne);
}

void JoinTournament(int) { OpenPanel("UITournamentTest"); }

// Starts a boss hunt without using a ticket.
void JoinDailyBoss(int) {
    const EventRun& run = EventSpec::Get(GameEvent::DailyBoss).Run;
    const bool isOpening = GetMenuScene()->OpenScene(run.Scene);
    if (!isOpening) return;
    Live::Zone.Clear();
    Live::Zone.SetZone(run.Zone);
}

bool IsWheelOfFortuneOpen() {
    const auto* page = World::Find<UIWheelOfFortuneSpin>();
    return page && page->IsActive();
}

constexpr int WheelCoins = 100;

void Plus100Coin(int) { Save::WheelOfFortuneSave.PlusCoinWheel(WheelCoins); }

void S100CoinWheel(int) {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    wheel.PlusCoinWheel(-std::min(WheelCoins, wheel.CoinWheelOfFortune));
}

void SpinField(int prizeId) { World::Find<UIWheelOfFortuneSpin>()->SpinField(prizeId); }

// Draws prizes of the wheel of fortune until the special prize is certain, and logs them. Does not spend coins or grant
// prizes, but changes the odds.
void Wheel100Time(int) {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    for (int draw = 1; draw <= WheelOfFortuneSave::AmountTimeWillBeSpecial; draw++) {
        const std::optional<int> wonPrizeId = wheel.GetIndexReward();
        const bool areAllPrizesGone = !wonPrizeId;
        if (areAllPrizesGone) break;
        Log(Format("Spin index {0} : {1}", draw, *wonPrizeId));
        wheel.UpdatePrizeWeights(*wonPrizeId);
    }
    On::OnChangeCoinFortune.Post();
}

bool IsLuckySpinWaiting() {
    auto* wheel = World::Find<UILuckySpinWheel>();
    return wheel && wheel->IsActive() && wheel->spinButton->IsSelfActive();
}

void SkipLuckySpin(int) { World::Find<UILuckySpinWheel>()->Hide(); }

bool IsInDuel() { return TournamentGameManager::GetCurrent(); }
void OnPlayerDead(int) { TournamentGameManager::GetCurrent()->GetPlayer().Die(nullptr); }
void OnBotDead(int) { TournamentGameManager::GetCurrent()->GetBot().Die(nullptr); }

const Cheat cheats[] = {
    {"SilverKeys", "10 silver keys", IsInMenu, CheateSilverKey},
    {"GoldenKeys", "10 golden keys", IsInMenu, CheateGoldenKey},
    {"Stamina", "Full stamina", IsInMenu, CheateStamina},
    {"PetFragments", "10 pet fragments", IsInMenu, CheatFragmentPet},
    {"GiftBoxes", "Snow Lantern gifts", IsInMenu, CheatGiftBoxes},
    {"PiggyBank", "New piggy bank", IsInMenu, CheatPiggyBank},
    {"IdleReward", "Idle for N minutes", IsInMenu, CheatIdleReward},
    {"OfflineReward", "Away for N hours", IsInMenu, CheatOfflineReward},
    {"LevelEquipment", "Equipped gear to level N", IsInMenu, CheatLevelEquipment},
    {"Map", "Unlock zone N", IsInMenu, CheatMap},
    {"Duel", "Duel against a bot", IsInMenu, JoinTournament},
    {"DailyBoss", "Boss Hunt", IsInMenu, JoinDailyBoss},
    {"FlyIcons", "20 flying icons", HasDiamondBar, AnimateDiamondGain},
    {"WheelCoins", "+100 wheel coins", IsWheelOfFortuneOpen, Plus100Coin},
    {"FewerWheelCoins", "-100 wheel coins", IsWheelOfFortuneOpen, S100CoinWheel},
    {"SpinField", "Land on slot N", IsWheelOfFortuneOpen, SpinField},
    {"WheelDraws", "Log 90 draws", IsWheelOfFortuneOpen, Wheel100Time},
    {"SkipWheel", "Skip the lucky spin", IsLuckySpinWaiting, SkipLuckySpin},
    {"PlayerDead", "Defeat the player", IsInDuel, OnPlayerDead},
    {"BotDead", "Defeat the bot", IsInDuel, OnBotDead},
};
}  // namespace

std::span<const Cheat> GetAllCheats() { return cheats; }
