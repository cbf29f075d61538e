#include "modes/arena/PvpGameManager.h"

#include "battle/enemies/EnemyDieData.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/arena/Contender.h"
#include "modes/arena/LostPoints.h"
#include "modes/arena/ZonePvp.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "panels/SceneRoot.h"
#include "save/Tuning.h"
#include "save/player/General.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/battle/hud/UIAbilityHud.h"

COMPONENT(PvpGameManager, SideBattle);

using MathExtension::Random;

namespace {
const TopPvPEntity& GetBonus(const Hero& hero) { return hero.GetComponent<Contender>()->GetRankBonuses(); }

LostPoints::FightType GetFightType(const Hero& killer, const HeroDieData& death) {
    if (death.WasKilledByRules()) return LostPoints::FightType::Simulated;
    if (killer.IsPlayer) return LostPoints::FightType::PlayerWins;
    return death.Victim->IsPlayer ? LostPoints::FightType::PlayerLoses : LostPoints::FightType::AmongBots;
}

bool IsFarFromPlayer(const Hero& bot) {
    constexpr float hiddenMargin = 2;  // meters
    const float distance = SquaredDistance(bot.Position(), GetPlayer()->Position()) / Constant::RatioDistance2Player;
    return distance > Tuning().VisiableDistance + hiddenMargin;
}

bool CanFightOffScreen(const Bot* bot) { return !bot->IsDead() && IsFarFromPlayer(*bot); }

struct SimulatedFight {
    Bot& Winner;
    Bot& Loser;
};
void KillLoser(const SimulatedFight& fight) { fight.Loser.Die(&fight.Winner, DeathCause::RulesOfMode); }
}  // namespace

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

float PvpGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    return FreeForAll::GetDamageTaken(hero, damage) * (1 + GetBonus(hero).BonusHit);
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

int PvpGameManager::GetRespawnDelay() const { return Tuning().RespawnTime; }

// Bots respawn at a random start position. The player respawns at the start position that is farthest from the place of
// death.
Point PvpGameManager::GetRespawnPosition(const Hero& hero) const {
    return hero.IsPlayer ? GetStartPositionFarthestFrom(hero.Position()) : GetRandomStartPosition();
}

Point PvpGameManager::GetStartPositionFarthestFrom(Point origin) const {
    Point farthest = GetStartPosition(0);
    for (int i = 1; i < GetStartPositionCount(); i++) {
        const Point candidate = GetStartPosition(i);
        if (SquaredDistance(candidate, origin) > SquaredDistance(farthest, origin)) farthest = candidate;
    }
    return farthest;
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

// Spawns the player and all opponents at random start positions.
void PvpGameManager::SpawnHeroes() {
    const std::vector<int> startIndices = GetShuffledPositionIndices();
    SpawnPlayerHero(startIndices.front());
    const std::vector<HeroPvpData> opponents = FillMissingOpponents(Live::ZonePvp.HeroPvpDatas);
    for (size_t i = 0; i < opponents.size(); i++) SpawnOpponent(opponents[i], startIndices.at(i + 1));
}

void PvpGameManager::SpawnPlayerHero(int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    AddHeroToRanking(SpawnPlayer(GetStartPosition(startPositionIndex), nameColorIndex));
}

void PvpGameManager::SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    AddHeroToRanking(SpawnBot(opponent, GetStartPosition(startPositionIndex), nameColorIndex));
}

std::vector<int> PvpGameManager::GetShuffledPositionIndices() const {
    std::vector<int> startIndices;
    for (int i = 0; i < GetStartPositionCount(); i++) startIndices.push_back(i);
    MathExtension::Shuffle(startIndices);
    return startIndices;
}

void PvpGameManager::OnCardPicked() { PickAbilityForEachBot(Tuning().ListIdAbility); }

Routine PvpGameManager::SimulateBotFights() {
    while (true) {
        const float delay = Random(Tuning().TimeAutoKillBot);
        co_await Seconds(delay);
        SimulateOffScreenBotFight();
    }
}

// Selects two random bots that are far from the player, and lets one kill the other. The bot with more points usually
// wins.
void PvpGameManager::SimulateOffScreenBotFight() {
    std::vector<Bot*> bots = GetBots();
    std::erase_if(bots, std::not_fn(CanFightOffScreen));
    if (bots.size() < 2) return;
    MathExtension::Shuffle(bots);
    const auto [weakerBot, strongerBot] = std::ranges::minmax(bots[0], bots[1], {}, &Bot::Points);
    const float winChanceOfStrongerBot = Tuning().RatioTopAutoBotKillBot;
    const bool strongerBotWins = MathExtension::RollChance(winChanceOfStrongerBot);
    if (strongerBotWins) KillLoser({.Winner = *strongerBot, .Loser = *weakerBot});
    else KillLoser({.Winner = *weakerBot, .Loser = *strongerBot});
}

void PvpGameManager::AddPoints(Hero& hero, int points) {
    if (IsOver()) return;
    hero.GetComponent<Contender>()->IncreasePoint(points);
    CalculateRank();
}

void PvpGameManager::AddAndShowPoints(Hero& hero, int points, Point textPosition) {
    if (IsOver()) return;
    AddPoints(hero, points);
    if (!hero.IsPlayer) return;
    Object& pointText = Pool::Spawn(*txtExp, World::GetScene());
    pointText.SetWorldPosition(textPosition);
    pointText.FindComponentInChildren<Text>()->SetText("+" + std::to_string(points));
}

void PvpGameManager::OnEnemyKilled(const EnemyDieData& death) {
    auto* killer = dynamic_cast<Hero*>(death.Agent.Get());
    if (!killer) return;
    const TopPvPEntity& rankBonus = GetBonus(*killer);
    const int points = RoundHalfToEven((1 + rankBonus.BonusExp) * float(Base::Enemy[death.Id].ExpPvp));
    AddAndShowPoints(*killer, points, death.Position);
    const bool dropsHealth = MathExtension::RollChance(rankBonus.BonusDropHp + Tuning().RateDropKillEnemyPvp);
    if (dropsHealth) DropHealthPickup(death.Position);
}

void PvpGameManager::DropHealthPickup(Point position) {
    const LootData health(LootType::Hp, Tuning().PerHpDropKillEnemyPvp);
    DropLoot(health, position, {.Offset = DropMotion::NoOffset});
}

void PvpGameManager::OnHeroKilled(Hero& killer, const HeroDieData& death) {
    if (IsOver()) return;
    const LostPoints lostPoints = LostPoints::Calculate(death.Victim->Points, GetFightType(killer, death));
    death.Victim->GetComponent<Contender>()->DecreasePoint(lostPoints.Total);
    AddAndShowPoints(killer, Tuning().ExpKillHero, death.Position);
    if (lostPoints.GivenToKiller > 0) AddPoints(killer, lostPoints.GivenToKiller);
    DropStars(death.Position, lostPoints.DroppedAsStars);
}

void PvpGameManager::DropStars(Point position, int totalPoints) {
    const int maxStarCount = Random(int(Tuning().NumberStar.X), int(Tuning().NumberStar.Y));
    for (int starPoints : LostPoints::SplitPointsAcrossStars(totalPoints, maxStarCount))
        DropLoot({LootType::Star, starPoints}, position, {.Lifetime = Tuning().ExitTimeStar});
}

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
