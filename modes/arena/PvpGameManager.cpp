// The course of a match in the arena, which names in the code also call "Pvp":
// 1. PlayBattle() lets all heroes pick abilities, and starts the fight.
// 2. During the fight, the rules in the other files of this folder apply.
// 3. When the time is up, OnTimeUp() grants the rewards and shows the result.
// The base class FreeForAll ranks the heroes by their points, and revives dead heroes.
#include "modes/arena/PvpGameManager.h"

#include "battle/map/Pickup.h"
#include "engine/world/World.h"
#include "modes/arena/Contender.h"
#include "modes/arena/ZonePvp.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(PvpGameManager, SideBattle);  // FreeForAll, which is between both classes, has no fields of its own

namespace {
int GetMatchDuration() { return Tuning().CooldownTime; }  // seconds
}  // namespace

PvpGameManager* PvpGameManager::GetCurrent() { return dynamic_cast<PvpGameManager*>(SideBattle::GetCurrent()); }

void PvpGameManager::OnWake() {
    InitBattle(GameMode::Pvp, Base::AbilityPvp);
    KnivesAlwaysVisible = true;
    EnemiesTargetNearestHero = true;
    GrantsMoney = true;
    LeaveWarningTerm = "Arena/Des Confirm Home";
    GetClock().OnEnd.Connect(*this, &PvpGameManager::OnTimeUp);
    Listen(On::KillEnemy, &PvpGameManager::OnEnemyKilled);
}

void PvpGameManager::OnRankChanged(Hero& hero) { hero.GetComponent<Contender>()->UpdateSpeedBonus(); }

void PvpGameManager::OnLootCollected(Player& player, const LootData& loot) {
    if (auto* currency = loot.AsCurrency()) Live::ZonePvp.IncreaseCurrency(player.AddLuckBonus(*currency));
}

// Drops loot. Health pickups disappear after some time.
void PvpGameManager::DropLoot(const LootData& loot, Point origin, const DropMotion& motion) {
    DropMotion limitedMotion = motion;
    if (loot.Type == LootType::Hp) limitedMotion.Lifetime = Tuning().ExitTimeHp;
    FreeForAll::DropLoot(loot, origin, limitedMotion);
}

void PvpGameManager::OnHeroReviving(Hero& hero) {
    if (hero.IsPlayer) RemoveMonsters();
    FreeForAll::OnHeroReviving(hero);
}

// Ends when the fight has started. The fight goes on until the clock calls OnTimeUp().
Routine PvpGameManager::PlayBattle() {
    MarkMatchAsStarted();
    SpawnHeroes();
    GetClock().SetSecondsLeft(GetMatchDuration());  // stands still until StartFight()
    co_await OfferStartAbilities();
    StartFight();
    // In the first step of the fight, the heroes learn the abilities that were picked before. The game does not show
    // these above the heroes, but all abilities that the heroes learn later.
    co_await NextStep();
    ShowsLearntAbilities = true;
}

void PvpGameManager::MarkMatchAsStarted() {
    Save::General.IsPlayedPvp = true;
    Save::General.IsQuitWhilePlayingPvP = true;  // until MarkMatchAsCompleted()
    Save::MarkRecordsChanged();
}

Routine PvpGameManager::OfferStartAbilities() {
    On::PvpShowSelectAbility.Post();
    co_await OfferAbilityCards(Tuning().PvpAbility_AmountAbility, Tuning().PvpAbility_TimeChooseAbility);
    On::PvpEndChooseSelectAbility.Post(GetPanel<UIPickBatch>().IsTimeUp());
}

void PvpGameManager::StartFight() {
    On::RunGame.Post();
    GetPlayer()->GetComponent<Contender>()->StartLearningAbilities(*World::Find<UIAbilityHud>());
    for (Bot* bot : GetBots()) bot->StartEarningPoints();
    Run(SimulateBotFights(), TimingTag::Update);
    GetClock().Start(GetMatchDuration());
    FirebaseManager::OnStartPvp();
}

void PvpGameManager::OnCardPicked() { PickAbilityForEachBot(Tuning().ListIdAbility); }

void PvpGameManager::OnTimeUp() {
    if (IsOver()) return;  // the player has already left the match
    Player& player = *GetPlayer();
    Pickups::GetCurrent()->CollectFlyingPickups(player);  // before the end, so that they still count for the rank
    StopFight();
    RemoveMonsters();
    const int playerRank = player.Top;  // 0 = first
    GrantRewards(playerRank);
    MarkMatchAsCompleted();
    PostResultEvents(playerRank);
    Run(ShowTimeUp(playerRank), Segment::Real);
}

// Saves the rewards before the ranking is shown, so that they are not lost if the game closes.
void PvpGameManager::GrantRewards(int playerRank) {
    reward = ArenaReward::Calculate(playerRank, Live::ZonePvp.Currency);
    reward.Grant();
}

void PvpGameManager::MarkMatchAsCompleted() {
    GameManager::WasLastBattleSuccessful = true;  // each complete match is a success, whatever the rank
    Save::General.IsQuitWhilePlayingPvP = false;
    Save::MarkRecordsChanged();
}

void PvpGameManager::RemoveMonsters() { GetComponent<ZonePvp>()->Clear(); }

// The result changes the same rank as that of a ranked duel, which the code calls a tournament. So this posts the same
// events. A medal counts as a victory.
void PvpGameManager::PostResultEvents(int playerRank) {
    const bool hasMedal = playerRank < PlaceMedal::MedalCount;
    if (hasMedal) On::TournamentVictory.Post();
    else On::TournamentDefeat.Post();
    On::EndCDTime.Post();  // the countdown has ended
}

Routine PvpGameManager::ShowTimeUp(int playerRank) {
    constexpr double messageDuration = 2;  // seconds
    co_await Seconds(messageDuration);
    On::ShowTimeUp.Post();
    FirebaseManager::OnEndPvp(playerRank);
}
