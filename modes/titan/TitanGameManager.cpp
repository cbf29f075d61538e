#include "modes/titan/TitanGameManager.h"

#include "battle/fight/RandomPositions.h"
#include "battle/map/MapEdges.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "modes/shared/BotStrength.h"
#include "modes/titan/screens/UITitanPickTitanHUD.h"
#include "panels/SceneRoot.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/Tuning.h"

COMPONENT(TitanGameManager, SideBattle);

using MathExtension::Random;
using MathExtension::RandomInRange;

namespace {
// Colors of the heroes' names.
constexpr Color neutralColor{1, 1, 1}, enemyColor{1, .42f, .37f}, playerColor{.55f, .92f, .35f};

const TitanConfigEntity& Config() { return Base::TitanConfig(); }

// Returns one of two values: slightly more or slightly less than the player's health.
float RollHealthNear(float playerHealth) {
    const float difference = playerHealth * Config().BattleHpBotDiffMain / 100;
    const bool isStrongerThanPlayer = MathExtension::RandomBool();  // true with a probability of 1/3
    return isStrongerThanPlayer ? playerHealth + difference : playerHealth - difference;
}

float RollDamageNear(float playerDamage) {
    const float maxDifference = playerDamage * Config().BattleDmgBotDiffMain / 100;
    return Random(playerDamage - maxDifference, playerDamage + maxDifference);
}

// Replaces the bot's health and damage with values close to the player's strength.
HeroPvpData MatchPlayerStrength(HeroPvpData bot) {
    const BotStats equalStats = GetBotStatsMatchingPlayer(bot.IdHero);
    bot.Hp = int(RollHealthNear(equalStats.Hp));
    bot.Damage = int(RollDamageNear(equalStats.Damage));
    return bot;
}

// Whether a bot hits a bot titan that has little health.
bool IsBotHittingWeakTitan(const Hero& victim, const DamageData& damage) {
    const bool isFightOfBots = !victim.IsPlayer && damage.Source.Get() != GetPlayer();
    const bool hasLittleHealth = victim.Hp < victim.MaxHp * Config().GreedTitanHp / 100;
    return victim.IsTitan && isFightOfBots && hasLittleHealth;
}

void ProtectHero(Hero& hero) {
    constexpr float shieldHealthFactor = 10000;  // multiple of the hero's health
    const float duration = float(Config().ImmuneTime);
    hero.StartImmunity(duration);
    hero.CreateShield(shieldHealthFactor, duration);
}

void HealTitan(Hero& titan) {
    titan.Heal(titan.MaxHp * Config().GiantHealHpAfterKillHero / 100);
    Pool::Spawn(*titan.effHp, *titan.content);
    On::TitanHeal.Post(titan);
}
}  // namespace

TitanGameManager* TitanGameManager::S() { return dynamic_cast<TitanGameManager*>(SideBattle::GetCurrent()); }

void TitanGameManager::OnWake() {
    InitBattle(GameMode::Titan, Base::AbilityTitan);
    DisablesFriendlyFire = true;
    GetClock().OnTick.Connect(*this, &TitanGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TitanGameManager::OnTimeUp);
    Listen(On::TitanReviveSuccess, &TitanGameManager::OnHeroRevived);
}

Color TitanGameManager::GetNameColor(const Hero& hero) const { return hero.IsPlayer ? playerColor : neutralColor; }

// Sometimes reduces the damage that bots deal to a bot titan with little health, so that the player has a chance to
// make the final hit.
float TitanGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    const float fullDamage = FreeForAll::GetDamageTaken(hero, damage);
    const bool isReduced = IsBotHittingWeakTitan(hero, damage) && RandomInRange(Config().GreedRarityDecreaseDmg / 100);
    const float reductionFactor = 1 - Config().GreedDecreaseDmgMul / 100;
    return isReduced ? fullDamage * reductionFactor : fullDamage;
}

void TitanGameManager::ApplyNuclearExplosion(DamageData damage) {
    if (Hero* titan = GetTitan()) titan->Hit(damage);
}

Point TitanGameManager::GetRespawnPosition(const Hero& hero) const {
    const Hero* titan = GetTitan();
    if (!titan) return hero.Position();
    constexpr float edgeDistance = 1;
    const Point positionNearTitan = GetFreePositionAround(titan->Position(), Config().ReviveDistanceFromTitan);
    return MapEdges::ClampToMap(positionNearTitan, edgeDistance);
}

bool TitanGameManager::CanSeeTarget(const Bot& bot) {
    const Hero* titan = GetTitan();
    return titan && Distance(bot.Position(), titan->Position()) <= Tuning().Tournament_VisionBot;
}

// Returns the position that the bot moves to. The titan walks between random start positions, and all other bots follow
// the titan.
Point TitanGameManager::GetAttackPosition(const Bot& bot) {
    const Hero* titan = GetTitan();
    if (!titan) return bot.Position();
    const bool isTitan = titan == &bot;
    if (!isTitan) return bot.GetWalkablePositionAround(titan->Position(), Tuning().TitanMaxRadiusFromBot);
    if (Time::Now() >= roamEndTime) ChooseRoamPosition();
    return bot.GetWalkablePositionAround(roamPosition, Tuning().TitanMaxRadiusFromTitan);
}

void TitanGameManager::ChooseRoamPosition() {
    roamPosition = GetRandomStartPosition();
    roamEndTime = Time::Now() + Tuning().DurationAttack;
}

Routine TitanGameManager::PlayBattle() {
    SpawnHeroes();
    co_await PrepareBattle();
    MakeAllHeroesImmune();  // renews the protection, which began before the introduction of the titan
    GetClock().Start(Config().BattleTime);
}

Routine TitanGameManager::PrepareBattle() {
    const ScopedHold pause = PauseRoutinesAndHeroes();
    GetClock().SetSecondsLeft(Config().BattleTime);
    On::RunGame.Post();
    co_await OfferAbilitiesToPlayer();
    co_await IntroduceFirstTitan();
}

Routine TitanGameManager::IntroduceFirstTitan() {
    Hero* firstTitan = Random(GetHeroes());
    On::TitanShowPickBoss.Post();
    co_await GetPanel<UITitanPickTitanHUD>().RevealTitan(firstTitan);
    On::TitanStartBattle.Post(*firstTitan);
    SetTitan(*firstTitan);
    co_await FocusCameraOnTitan(firstTitan);
}

// Shows the first titan to the player before the battle starts.
Routine TitanGameManager::FocusCameraOnTitan(Ref<Hero> titan) {
    constexpr double duration = 1.2f;  // seconds
    const ScopedHold cameraHold = Camera::GetCurrent()->FollowTemporarily(titan->Owner());
    co_await Seconds(duration);
}

void TitanGameManager::SpawnHeroes() {
    SpawnPlayerHero();
    SpawnOpponents();
    for (const Hero* hero : GetHeroes()) records.emplace(hero, TitanDataHeroBattle());
    for (Bot* bot : GetBots()) PickRandomAbilities(*bot);
}

void TitanGameManager::SpawnPlayerHero() {
    constexpr int startIndex = 0, nameColorIndex = 0;
    AddHeroToRanking(SpawnPlayer(GetStartPosition(startIndex), nameColorIndex, StartAbilities::HeroAbility));
}

void TitanGameManager::SpawnOpponents() {
    int startIndex = 1;  // the player has the first start position
    for (const HeroPvpData& opponent : FillMissingOpponents(Live::ZoneTitan.HeroPvpDatas)) {
        SpawnOpponent(opponent, startIndex);
        startIndex++;
    }
}

void TitanGameManager::SpawnOpponent(const HeroPvpData& opponent, int startPositionIndex) {
    const int nameColorIndex = startPositionIndex;
    Bot& bot = SpawnBot(MatchPlayerStrength(opponent), GetStartPosition(startPositionIndex), nameColorIndex);
    bot.nameHero->Tint = neutralColor;  // there are no enemies until the first titan is chosen
    AddHeroToRanking(bot);
}

// Lets a bot pick random abilities. Afterwards, all abilities of the bot act at three times their level.
void TitanGameManager::PickRandomAbilities(Bot& bot) {
    for (int i = 0; i < Config().BotAmountAbilities; i++) {
        const AbilityEntity* pickedAbility = bot.LearnRandomAbility(Tuning().ListIdAbilityTournament);
        // The start abilities already act at twice their level.
        if (pickedAbility) bot.LearntAbilities.BonusLevels[pickedAbility->Index]++;
    }
    bot.LearntAbilities.AddCurrentLevelsAsBonus();
}

// Offers abilities to the player. If the player picks quickly, sometimes shows that the other players are still
// choosing.
Routine TitanGameManager::OfferAbilitiesToPlayer() {
    constexpr int timeLimit = 30;                 // seconds
    constexpr float quickPickTimeFraction = .4f;  // minimum fraction of the time that is left after a quick choice
    const int pickCount = Config().AmountAbilities;
    On::TitanShowAbility.Post(pickCount);
    co_await OfferAbilityCards(pickCount, timeLimit);
    const bool hasPickedQuickly = GetPanel<UIPickBatch>().GetTimeLeft() > quickPickTimeFraction * timeLimit;
    const bool simulatesSlowerOpponents = hasPickedQuickly && MathExtension::RandomBool();
    PostAbilitiesChosenEvents(simulatesSlowerOpponents);
    if (simulatesSlowerOpponents) co_await GetPanel<UITitanPickTitanHUD>().ShowWaitingMessage();
}

void TitanGameManager::PostAbilitiesChosenEvents(bool mustWaitForOpponents) {
    On::TitanEndChooseAbility.Post(mustWaitForOpponents);
    On::TitanWaitOppotunity.Post(mustWaitForOpponents);
}

Hero* TitanGameManager::GetTitan() const {
    for (Hero* hero : GetHeroes())
        if (hero->IsTitan && !hero->IsDead()) return hero;
    return nullptr;
}

// Returns a random hero that is alive, or nullptr if all heroes are dead.
Hero* TitanGameManager::GetHeroIsAlive() const {
    std::vector<Hero*> livingHeroes = GetHeroes();
    std::erase_if(livingHeroes, [](const Hero* hero) { return hero->IsDead(); });
    return Random(livingHeroes);
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    records[&hero].Streak = 0;
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    MakeAllHeroesImmune();
    UpdateNameColors();
    On::TitanShowTextBecomeTitan.Post(hero);
    On::TitanSetNewTitan.Post(hero);
}

void TitanGameManager::MakeAllHeroesImmune() {
    for (Hero* hero : GetHeroes())
        if (!hero->IsDead()) ProtectHero(*hero);
}

// Shows the names of the player's enemies in red.
void TitanGameManager::UpdateNameColors() {
    const Hero* titan = GetTitan();
    for (Hero* hero : GetHeroes()) {
        const bool isEnemyOfPlayer = !hero->IsPlayer && (hero == titan || titan->IsPlayer);
        hero->nameHero->Tint = isEnemyOfPlayer ? enemyColor : neutralColor;
    }
    if (!titan->IsPlayer) GetPlayer()->nameHero->Tint = playerColor;
}

void TitanGameManager::OnHeroDying(Hero& hero, Human* source) {
    if (IsOver()) return;
    auto* killer = dynamic_cast<Hero*>(source);
    if (hero.IsTitan) OnTitanKilled(hero, killer);
    else OnOrdinaryHeroKilled(killer);
}

void TitanGameManager::OnTitanKilled(Hero& titan, Hero* killer) {
    records[&titan].Streak = 0;
    const bool canKillerBecomeTitan = killer && !killer->IsDead();
    Hero* newTitan = canKillerBecomeTitan ? killer : GetHeroIsAlive();
    if (newTitan) SetTitan(*newTitan);
    const bool wasKilledByOtherHero = killer && killer != &titan;
    if (wasKilledByOtherHero) CountKilledTitan(*killer);
    On::TitanTitanDie.Post(killer);
}

void TitanGameManager::CountKilledTitan(Hero& killer) {
    records[&killer].KillTitan++;
    if (killer.IsPlayer) MissionManager::AddKillTitanByPlayer();
    UpdatePoints(killer);
}

// If all heroes were dead, the first revived hero becomes the titan.
void TitanGameManager::OnHeroRevived(Hero& hero) {
    if (!GetTitan() && !IsOver()) SetTitan(hero);
}

void TitanGameManager::OnOrdinaryHeroKilled(Hero* killer) {
    const bool wasKilledByTitan = killer && killer->IsTitan;
    if (wasKilledByTitan) CountKillByTitan(*killer);
    On::TitanHeroDie.Post(killer);
}

// Counts a hero that the titan has killed. Heals the titan after a certain number of kills.
void TitanGameManager::CountKillByTitan(Hero& titan) {
    TitanDataHeroBattle& record = records[&titan];
    const bool earnsHealing = record.GetKillsUntilHeal() == 1;
    record.KillHero++;
    record.Streak++;
    if (titan.IsPlayer) MissionManager::AddKillPlayerByTitan();
    UpdatePoints(titan);
    if (earnsHealing) HealTitan(titan);
}

// Sets the streak to the number of heroes that the killer has killed as the titan. Other kills do not count.
void TitanGameManager::OnHeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::UpdatePoints(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}

void TitanGameManager::OnTimeUp() {
    if (IsOver()) return;
    const int playerRank = GetPlayer()->Top;
    StopFight();
    GrantRewards(playerRank);
    On::TitanTimeOut.Post();
}

void TitanGameManager::Surrender() {
    if (IsOver()) return;
    StopFight();
    const int lastRank = GetStartPositionCount() - 1;
    GrantRewards(lastRank);
    On::TitanShowEndGameHUD.Post();
}

// Grants the rewards before the ranking is shown, so that they are not lost if the game closes.
void TitanGameManager::GrantRewards(int rank) {
    rewardedRank = rank;
    const bool isFirst = rank == 0;
    if (isFirst) MissionManager::AddReachedTitanTopOne();
    Utils::Loot(Base::TitanEndGameReward[size_t(rank)].Reward, "Titan end game reward");
}
