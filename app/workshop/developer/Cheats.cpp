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
bool InMenu() { return MenuGameScene::S(); }

void CheateSilverKey(int) { Utils::Loot({{CurrencyType::SilverKey, 10}}, ""); }
void CheateGoldenKey(int) { Utils::Loot({{CurrencyType::GoldenKey, 10}}, ""); }
void CheateStamina(int) { Save::User.IncreaseStamina(50); }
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
        piece.Calculator();
    }
    Save::Hero.Calculator();
    ReloadMenu();
}

// Completes all zones before `zone`.
void CheatMap(int zone) {
    for (int won = 0; won < std::min(zone, Constant::MaxZone) - 1; won++)
        if (!Save::User.HasCompletedZone(won)) Save::User.CompleteZone(won);
    ReloadMenu();
}

bool HasDiamondBar() { return CurrencyBar::FindVisibleCounter(CurrencyType::Diamond); }

// Plays the animation of received diamonds without granting any.
void FlyIcons(int) {
    constexpr uint64_t Icons = 20;
    constexpr bool inStream = true;
    CurrencyBar::FindVisibleCounter(CurrencyType::Diamond)->AnimateGain(Icons, {}, inStream);
}

void JoinTournament(int) { UISceneLoader::S().LoadUI("UITournamentTest"); }

// Starts a boss hunt without using a ticket.
void JoinDailyBoss(int) {
    const EventRun& run = EventSpec::Get(GameEvent::DailyBoss).Run;
    if (!MenuGameScene::S()->OpenScene(run.Scene)) return;
    Live::Zone.Clear();
    Live::Zone.SetZone(run.Zone);
}

constexpr int WheelCoins = 100;

bool AtWheelOfFortune() {
    auto* page = World::Find<UIWheelOfFortuneSpin>();
    return page && page->IsActive();
}

void Plus100Coin(int) { Save::WheelOfFortuneSave.PlusCoinWheel(WheelCoins); }

void S100CoinWheel(int) {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    wheel.PlusCoinWheel(-std::min(WheelCoins, wheel.CoinWheelOfFortune));
}

void SpinField(int place) { World::Find<UIWheelOfFortuneSpin>()->SpinField(place); }

// Logs the results of many spins of the wheel of fortune, without spending coins or granting prizes. The spins still
// change the odds.
void Wheel100Time(int) {
    WheelOfFortuneSave& wheel = Save::WheelOfFortuneSave;
    for (int draw = 1; draw <= WheelOfFortuneSave::AmountTimeWillBeSpecial; draw++) {
        std::optional<int> place = wheel.GetIndexReward();
        if (!place) break;
        Log(Format("Spin index {0} : {1}", draw, *place));
        wheel.UpdatePrizeWeights(*place);
    }
    On::OnChangeCoinFortune.Post();
}

bool BeforeLuckySpin() {
    auto* wheel = World::Find<UILuckySpinWheel>();
    return wheel && wheel->IsActive() && wheel->spinButton->IsSelfActive();
}

void SkipLuckySpin(int) { World::Find<UILuckySpinWheel>()->Hide(); }

bool InDuel() { return TournamentGameManager::S(); }
void OnPlayerDead(int) { TournamentGameManager::S()->GetPlayer().Die(nullptr); }
void OnBotDead(int) { TournamentGameManager::S()->GetBot().Die(nullptr); }

const Cheat cheats[] = {
    {"SilverKeys", "10 silver keys", InMenu, CheateSilverKey},
    {"GoldenKeys", "10 golden keys", InMenu, CheateGoldenKey},
    {"Stamina", "Full stamina", InMenu, CheateStamina},
    {"PetFragments", "10 pet fragments", InMenu, CheatFragmentPet},
    {"GiftBoxes", "Snow Lantern gifts", InMenu, CheatGiftBoxes},
    {"PiggyBank", "New piggy bank", InMenu, CheatPiggyBank},
    {"IdleReward", "Idle for N minutes", InMenu, CheatIdleReward},
    {"OfflineReward", "Away for N hours", InMenu, CheatOfflineReward},
    {"LevelEquipment", "Equipped gear to level N", InMenu, CheatLevelEquipment},
    {"Map", "Unlock zone N", InMenu, CheatMap},
    {"Duel", "Duel against a bot", InMenu, JoinTournament},
    {"DailyBoss", "Boss Hunt", InMenu, JoinDailyBoss},
    {"FlyIcons", "20 flying icons", HasDiamondBar, FlyIcons},
    {"WheelCoins", "+100 wheel coins", AtWheelOfFortune, Plus100Coin},
    {"FewerWheelCoins", "-100 wheel coins", AtWheelOfFortune, S100CoinWheel},
    {"SpinField", "Land on slot N", AtWheelOfFortune, SpinField},
    {"WheelDraws", "Log 90 draws", AtWheelOfFortune, Wheel100Time},
    {"SkipWheel", "Skip the lucky spin", BeforeLuckySpin, SkipLuckySpin},
    {"PlayerDead", "Defeat the player", InDuel, OnPlayerDead},
    {"BotDead", "Defeat the bot", InDuel, OnBotDead},
};
}  // namespace

std::span<const Cheat> GetAllCheats() { return cheats; }
