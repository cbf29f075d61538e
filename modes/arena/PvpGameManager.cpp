// The course of a match in the arena. PlayBattle() starts the match, and CompleteMatch() ends it when the time is up.
// The other files of this folder contain the rules during the match.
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

COMPONENT(PvpGameManager, SideBattle);

PvpGameManager* PvpGameManager::S() { return dynamic_cast<PvpGameManager*>(SideBattle::GetCurrent()); }

void PvpGameManager::OnWake() {
    InitBattle(GameMode::Pvp, Base::AbilityPvp);
    KnivesAlwaysVisible = true;
    EnemiesTargetNearestHero = true;
    GrantsMoney = true;
    LeaveWarningTerm = "Arena/Des Confirm Home";
    GetClock().OnEnd.Connect(*this, &PvpGameManager::EndCDTime);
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
    SideBattle::DropLoot(loot, origin, limitedMotion);
}

void PvpGameManager::OnHeroReviving(Hero& hero) {
    if (hero.IsPlayer) RemoveMonsters();
    FreeForAll::OnHeroReviving(hero);
}

Routine PvpGameManager::PlayBattle() {
    MarkMatchAsStarted();
    SpawnHeroes();
    GetClock().SetSecondsLeft(Tuning().CooldownTime);
    co_await OfferStartAbilities();
    StartFight();
    co_await NextStep();          // all heroes receive their picked abilities in this step
    ShowsLearntAbilities = true;  // from here on, shows each ability that the player learns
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
    GetClock().Start(Tuning().CooldownTime);
    FirebaseManager::OnStartPvp();
}

void PvpGameManager::OnCardPicked() { PickAbilityForEachBot(Tuning().ListIdAbility); }

// Called when the time is up.
void PvpGameManager::EndCDTime() {
    if (!IsOver()) CompleteMatch();
}

void PvpGameManager::CompleteMatch() {
    Player& player = *GetPlayer();
    Pickups::GetCurrent()->CollectFlyingPickups(player);  // before the end, so that they still count for the rank
    StopFight();
    RemoveMonsters();
    const int playerRank = player.Top;
    GrantRewards(playerRank);
    MarkMatchAsCompleted();
    PostResultEvents(playerRank);
    Run(ShowTimeUp(), Segment::Real);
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

void PvpGameManager::PostResultEvents(int playerRank) {
    const bool hasMedal = playerRank < PlaceMedal::MedalCount;
    if (hasMedal) On::TournamentVictory.Post();
    else On::TournamentDefeat.Post();
    On::EndCDTime.Post();
}

Routine PvpGameManager::ShowTimeUp() {
    constexpr double messageDuration = 2;  // seconds
    co_await Seconds(messageDuration);
    On::ShowTimeUp.Post();
    FirebaseManager::OnEndPvp(GetPlayer()->Top);
}
