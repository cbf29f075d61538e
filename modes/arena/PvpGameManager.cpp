#include "modes/arena/PvpGameManager.h"

#include <numeric>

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

COMPONENT(PvpGameManager, SideBattle)

using MathExtension::Random;

namespace {
const TopPvPEntity& GetBonus(const Hero& hero) { return hero.GetComponent<Contender>()->GetRankBonus(); }

LostPoints::FightType GetFightType(const Hero& killer, const HeroDieData& death) {
    if (death.Auto) return LostPoints::FightType::Simulated;
    if (killer.IsPlayer) return LostPoints::FightType::PlayerWins;
    return death.Victim->IsPlayer ? LostPoints::FightType::PlayerLoses : LostPoints::FightType::AmongBots;
}

bool IsFarFromPlayer(const Hero& bot) {
    constexpr float hiddenMargin = 2;  // in meters
    float meters = SquaredDistance(bot.Position(), Player::S()->Position()) / Constant::RatioDistance2Player;
    return meters > Tuning().VisiableDistance + hiddenMargin;
}
}  // namespace

PvpGameManager* PvpGameManager::S() { return dynamic_cast<PvpGameManager*>(SideBattle::GetCurrent()); }

void PvpGameManager::OnWake() {
    Init(GameMode::Pvp, Base::AbilityPvp);
    KnivesAlwaysSpin = EnemiesTargetNearestHero = GrantsMoney = true;
    LeaveWarningTerm = "Arena/Des Confirm Home";
    GetClock().OnEnd.Connect(*this, &PvpGameManager::EndCDTime);
    Listen(On::KillEnemy, &PvpGameManager::OnEnemyKilled);
}

float PvpGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    return FreeForAll::GetDamageTaken(hero, damage) * (1 + GetBonus(hero).BonusHit);
}

void PvpGameManager::OnRankChanged(Hero& hero) { hero.GetComponent<Contender>()->UpdateSpeedBonus(); }

void PvpGameManager::OnLootCollected(Player& player, const LootData& loot) {
    if (auto* money = loot.AsCurrency()) Live::ZonePvp.IncreaseCurrency(player.AddLuckBonus(*money));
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
    if (!hero.IsPlayer) return GetRandomStartPosition();
    Point farthest = GetStartPosition(0);
    for (int i = 1; i < GetStartPositionCount(); i++)
        if (SquaredDistance(GetStartPosition(i), hero.Position()) > SquaredDistance(farthest, hero.Position()))
            farthest = GetStartPosition(i);
    return farthest;
}

void PvpGameManager::OnHeroReviving(Hero& hero) {
    if (hero.IsPlayer) GetComponent<ZonePvp>()->Clear();
    FreeForAll::OnHeroReviving(hero);
}

Routine PvpGameManager::PlayBattle() {
    Save::General.IsPlayedPvp = true;
    Save::General.IsQuitWhilePlayingPvP = true;  // reset when the time is up
    Save::MarkRecordsChanged();
    SpawnHeroes();
    GetClock().SetSecondsLeft(Tuning().CooldownTime);

    On::PvpShowSelectAbility.Post();
    co_await OfferAbilityCards(Tuning().PvpAbility_AmountAbility, Tuning().PvpAbility_TimeChooseAbility);
    On::PvpEndChooseSelectAbility.Post(GetPanel<UIPickBatch>().IsTimeUp());

    On::RunGame.Post();
    Player::S()->GetComponent<Contender>()->StartLearningAbilities(*World::Find<UIAbilityHud>());
    for (Bot* bot : GetBots()) bot->StartEarningPoints();
    Run(SimulateBotFights(), TimingTag::Update);
    GetClock().Start(Tuning().CooldownTime);
    FirebaseManager::OnStartPvp();

    co_await NextStep();          // all heroes receive their picked abilities in this step
    ShowsLearntAbilities = true;  // from here on, shows each ability that the player learns
}

// Spawns each hero at a random start position, which also determines the hero's color.
void PvpGameManager::SpawnHeroes() {
    std::vector<int> startPositions(static_cast<size_t>(GetStartPositionCount()));
    std::iota(startPositions.begin(), startPositions.end(), 0);
    MathExtension::Shuffle(startPositions);
    auto startIndex = startPositions.begin();
    AddHeroToRanking(SpawnPlayer(GetStartPosition(*startIndex), *startIndex));
    AddBonusAbilityLevels();  // SpawnBot() adds the head start of bots
    for (const HeroPvpData& opponent : FillMissingOpponents(Live::ZonePvp.HeroPvpDatas)) {
        startIndex++;
        AddHeroToRanking(SpawnBot(opponent, GetStartPosition(*startIndex), *startIndex));
    }
}

void PvpGameManager::OnCardPicked() { PickAbilityForEachBot(Tuning().ListIdAbility); }

Routine PvpGameManager::SimulateBotFights() {
    for (;;) {
        co_await Seconds(Random(Tuning().TimeAutoKillBot));
        SimulateOffScreenBotFight();
    }
}

// Selects two random bots that are far from the player, and lets one kill the other. The bot with more points usually
// wins.
void PvpGameManager::SimulateOffScreenBotFight() {
    std::vector<Bot*> hiddenBots = GetBots();
    std::erase_if(hiddenBots, [](const Bot* bot) { return bot->IsDead() || !IsFarFromPlayer(*bot); });
    if (hiddenBots.size() < 2) return;
    MathExtension::Shuffle(hiddenBots);
    Bot *stronger = hiddenBots[0], *weaker = hiddenBots[1];
    if (stronger->Points <= weaker->Points) std::swap(stronger, weaker);
    if (MathExtension::RandomInRange(Tuning().RatioTopAutoBotKillBot)) weaker->Die(stronger, true);
    else stronger->Die(weaker, true);
}

void PvpGameManager::AddPoints(Hero& hero, int points, std::optional<Point> position) {
    if (IsOver()) return;
    hero.GetComponent<Contender>()->IncreasePoint(points);
    CalculateRank();
    if (!position || !hero.IsPlayer) return;
    Object& number = Pool::Spawn(*txtExp, World::GetScene());
    number.SetWorldPosition(*position);
    number.FindComponentInChildren<Text>()->SetText("+" + std::to_string(points));
}

void PvpGameManager::OnEnemyKilled(const EnemyDieData& death) {
    auto* killer = dynamic_cast<Hero*>(death.Agent.Get());
    if (!killer) return;
    const TopPvPEntity& bonus = GetBonus(*killer);
    int points = RoundHalfToEven((1 + bonus.BonusExp) * float(Base::Enemy[death.Id].ExpPvp));
    AddPoints(*killer, points, death.Position);
    bool dropsHealth = MathExtension::RandomInRange(bonus.BonusDropHp + Tuning().RateDropKillEnemyPvp);
    if (dropsHealth)
        DropLoot({LootType::Hp, Tuning().PerHpDropKillEnemyPvp}, death.Position, {.Offset = DropMotion::NoOffset});
}

void PvpGameManager::OnHeroKilled(Hero& killer, const HeroDieData& death) {
    if (IsOver()) return;
    LostPoints lostPoints = LostPoints::Calculate(death.Victim->Points, GetFightType(killer, death));
    death.Victim->GetComponent<Contender>()->DecreasePoint(lostPoints.Total);
    AddPoints(killer, Tuning().ExpKillHero, death.Position);
    if (lostPoints.ToKiller > 0) AddPoints(killer, lostPoints.ToKiller);
    DropStars(death.Position, lostPoints.AsStars);
}

void PvpGameManager::DropStars(Point position, int totalPoints) {
    int count = Random(int(Tuning().NumberStar.X), int(Tuning().NumberStar.Y));
    for (int starPoints : LostPoints::SplitIntoStars(totalPoints, count))
        DropLoot({LootType::Star, starPoints}, position, {.Lifetime = Tuning().ExitTimeStar});
}

// Ends the match when the time is up. Saves the rewards before the ranking is shown.
void PvpGameManager::EndCDTime() {
    Pickups::GetCurrent()->CollectFlyingPickups(*Player::S());
    if (!TryEndBattle()) return;
    GameManager::WasLastBattleSuccessful = true;
    GetComponent<ZonePvp>()->Clear();
    int place = Player::S()->Top;
    reward = ArenaReward::Calculate(place, Live::ZonePvp.Currency);
    reward.Grant();
    Save::General.IsQuitWhilePlayingPvP = false;
    Save::MarkRecordsChanged();
    if (place < PlaceMedal::MedalCount) On::TournamentVictory.Post();
    else On::TournamentDefeat.Post();
    On::EndCDTime.Post();
    Run(ShowTimeUp(), Segment::Real);
}

Routine PvpGameManager::ShowTimeUp() {
    co_await Seconds(2);
    On::ShowTimeUp.Post();
    FirebaseManager::OnEndPvp(Player::S()->Top);
}
