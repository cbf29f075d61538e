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

COMPONENT(TitanGameManager, SideBattle)

using MathExtension::Random;
using MathExtension::RandomInRange;

namespace {
constexpr Color white{1, 1, 1}, red{1, 0, 0}, green{0, 1, 0};

const TitanConfigEntity& Config() { return Base::TitanConfig(); }

// Replaces the bot's health and damage with values close to the player's strength.
HeroPvpData MatchPlayerStrength(HeroPvpData bot) {
    BotStats playerStrength = GetBotStatsMatchingPlayer(bot.IdHero);
    float healthDifference = playerStrength.Hp * Config().BattleHpBotDiffMain / 100;
    float maxDamageDifference = playerStrength.Damage * Config().BattleDmgBotDiffMain / 100;
    bool isTougher = MathExtension::RandomBool();  // true with a probability of 1/3
    bot.Hp = int(playerStrength.Hp + (isTougher ? healthDifference : -healthDifference));
    bot.Damage = int(Random(playerStrength.Damage - maxDamageDifference, playerStrength.Damage + maxDamageDifference));
    return bot;
}
}  // namespace

TitanGameManager* TitanGameManager::S() { return dynamic_cast<TitanGameManager*>(SideBattle::GetCurrent()); }

void TitanGameManager::OnWake() {
    Init(GameMode::Titan, Base::AbilityTitan);
    DisablesFriendlyFire = true;
    GetClock().OnTick.Connect(*this, &TitanGameManager::OnClockTick);
    GetClock().OnEnd.Connect(*this, &TitanGameManager::OnTimeUp);
    Listen(On::TitanReviveSuccess, &TitanGameManager::OnHeroRevived);
}

Color TitanGameManager::GetNameColor(const Hero& hero) const { return hero.IsPlayer ? green : white; }

// Sometimes reduces the damage that bots deal to a bot titan with little health, so that the player has a chance to
// make the final hit.
float TitanGameManager::GetDamageTaken(const Hero& hero, const DamageData& damage) {
    float value = FreeForAll::GetDamageTaken(hero, damage);
    bool isFightOfBots = !hero.IsPlayer && damage.Source.Get() != Player::S();
    bool hasLittleHealth = hero.Hp < hero.MaxHp * Config().GreedTitanHp / 100;
    if (!hero.IsTitan || !isFightOfBots || !hasLittleHealth) return value;
    if (!RandomInRange(Config().GreedRarityDecreaseDmg / 100)) return value;
    return value * (1 - Config().GreedDecreaseDmgMul / 100);
}

void TitanGameManager::ApplyNuclearExplosion(DamageData damage) {
    if (Hero* titan = GetTitan()) titan->Hit(damage);
}

Point TitanGameManager::GetRespawnPosition(const Hero& hero) const {
    const Hero* titan = GetTitan();
    if (!titan) return hero.Position();
    return MapEdges::ClampToMap(GetFreePositionAround(titan->Position(), Config().ReviveDistanceFromTitan), 1);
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
    if (titan != &bot) return bot.GetWalkablePositionNear(titan->Position(), Tuning().TitanMaxRadiusFromBot);
    if (Time::Now() >= roamEndTime) {
        roamPosition = GetRandomStartPosition();
        roamEndTime = Time::Now() + Tuning().DurationAttack;
    }
    return bot.GetWalkablePositionNear(roamPosition, Tuning().TitanMaxRadiusFromTitan);
}

Routine TitanGameManager::PlayBattle() {
    SpawnHeroes();
    Hold pause = PauseRoutinesAndHeroes();
    GetClock().SetSecondsLeft(Config().BattleTime);
    On::RunGame.Post();
    co_await OfferAbilitiesToPlayer();

    Hero* firstTitan = Random(GetHeroes());
    On::TitanShowPickBoss.Post();
    co_await GetPanel<UITitanPickTitanHUD>().RevealTitan(firstTitan);

    On::TitanStartBattle.Post(*firstTitan);
    SetTitan(*firstTitan);
    co_await FocusCameraOnTitan(firstTitan);
    pause.Release();
    ProtectAllHeroes();  // renews the protection, which began before the introduction of the titan
    GetClock().Start(Config().BattleTime);
}

// Shows the first titan to the player before the battle starts.
Routine TitanGameManager::FocusCameraOnTitan(Ref<Hero> titan) {
    constexpr float seconds = 1.2f;
    Hold cameraHold = Camera::GetCurrent()->FollowTemporarily(titan->Owner());
    co_await Seconds(seconds);
}

void TitanGameManager::SpawnHeroes() {
    constexpr bool withWeapon = false;  // heroes start without the ability of their main weapon
    AddHeroToRanking(SpawnPlayer(GetStartPosition(0), 0, withWeapon));
    for (const HeroPvpData& opponent : FillMissingOpponents(Live::ZoneTitan.HeroPvpDatas)) {
        int index = int(GetHeroes().size());
        Bot& bot = SpawnBot(MatchPlayerStrength(opponent), GetStartPosition(index), index);
        bot.nameHero->Tint = white;  // the names of enemies turn red when the first titan is chosen
        AddHeroToRanking(bot);
    }
    for (const Hero* hero : GetHeroes()) records[hero] = {};
    for (Bot* bot : GetBots()) PickRandomAbilities(*bot);
    AddBonusAbilityLevels();
}

// Lets a bot pick random abilities. Each pick also raises the effective level of the ability.
void TitanGameManager::PickRandomAbilities(Bot& bot) {
    for (int i = 0; i < Config().BotAmountAbilities; i++)
        if (auto* picked = bot.LearnRandomAbility(Tuning().ListIdAbilityTournament))
            bot.Picks.BonusLevels[picked->Index]++;
}

// Offers abilities to the player. If the player picks quickly, sometimes shows that the other players are still
// choosing.
Routine TitanGameManager::OfferAbilitiesToPlayer() {
    constexpr int timeLimit = 30;          // seconds
    constexpr float quickPickShare = .4f;  // minimum share of the time limit that is left after a quick choice
    On::TitanShowAbility.Post(Config().AmountAbilities);
    co_await OfferAbilityCards(Config().AmountAbilities, timeLimit);
    bool hasPickedQuickly = GetPanel<UIPickBatch>().GetTimeLeft() > quickPickShare * timeLimit;
    bool isWaiting = hasPickedQuickly && MathExtension::RandomBool();
    On::TitanEndChooseAbility.Post(isWaiting);
    On::TitanWaitOppotunity.Post(isWaiting);
    if (isWaiting) co_await GetPanel<UITitanPickTitanHUD>().ShowWaitingMessage();
}

Hero* TitanGameManager::GetTitan() const {
    auto found = std::ranges::find_if(GetHeroes(), [](const Hero* hero) { return hero->IsTitan && !hero->IsDead(); });
    return found == GetHeroes().end() ? nullptr : *found;
}

Hero* TitanGameManager::GetHeroIsAlive() const {
    std::vector<Hero*> alive = GetHeroes();
    std::erase_if(alive, [](const Hero* hero) { return hero->IsDead(); });
    return Random(alive);
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    records[&hero].Streak = 0;
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    ProtectAllHeroes();
    UpdateNameColors();
    On::TitanShowTextBecomeTitan.Post(hero);
    On::TitanSetNewTitan.Post(hero);
}

void TitanGameManager::ProtectAllHeroes() {
    constexpr float shieldFactor = 10000;  // multiple of the hero's health
    auto seconds = float(Config().ImmuneTime);
    for (Hero* hero : GetHeroes()) {
        if (hero->IsDead()) continue;
        hero->StartImmunity(seconds);
        hero->CreateShield(shieldFactor, seconds, false);
    }
}

// Shows the names of the player's enemies in red.
void TitanGameManager::UpdateNameColors() {
    const Hero* titan = GetTitan();
    for (Hero* hero : GetHeroes()) {
        bool isEnemy = !hero->IsPlayer && (hero == titan || titan->IsPlayer);
        hero->nameHero->Tint = isEnemy ? red : white;
    }
    if (!titan->IsPlayer) Player::S()->nameHero->Tint = green;
}

void TitanGameManager::OnHeroDying(Hero& hero, Human* source) {
    if (IsOver()) return;
    auto* killer = dynamic_cast<Hero*>(source);
    if (hero.IsTitan) OnTitanKilled(hero, killer);
    else OnNonTitanKilled(killer);
}

void TitanGameManager::OnTitanKilled(Hero& titan, Hero* killer) {
    records[&titan].Streak = 0;
    Hero* newTitan = killer && !killer->IsDead() ? killer : GetHeroIsAlive();
    if (newTitan) SetTitan(*newTitan);
    if (killer && killer != &titan) {
        records[killer].KillTitan++;
        if (killer->IsPlayer) MissionManager::AddKillTitanByPlayer();
        UpdatePoints(*killer);
    }
    On::TitanTitanDie.Post(killer);
}

// If all heroes were dead, the first revived hero becomes the titan.
void TitanGameManager::OnHeroRevived(Hero& hero) {
    if (!GetTitan() && !IsOver()) SetTitan(hero);
}

void TitanGameManager::OnNonTitanKilled(Hero* killer) {
    if (killer && killer->IsTitan) {
        TitanDataHeroBattle& record = records[killer];
        bool earnsHealing = record.GetKillsUntilHeal() == 1;
        record.KillHero++;
        record.Streak++;
        if (killer->IsPlayer) MissionManager::AddKillPlayerByTitan();
        UpdatePoints(*killer);
        if (earnsHealing) {
            killer->Heal(killer->MaxHp * Config().GiantHealHpAfterKillHero / 100);
            Pool::Spawn(*killer->effHp, *killer->content);
            On::TitanHeal.Post(*killer);
        }
    }
    On::TitanHeroDie.Post(killer);
}

// Sets the streak to the number of heroes that the killer has killed as the titan. Other kills do not count.
void TitanGameManager::OnHeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::UpdatePoints(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}

void TitanGameManager::OnTimeUp() {
    int rank = Player::S()->Top;
    if (!TryEndBattle()) return;
    GrantRewards(rank);
    On::TitanTimeOut.Post();
}

void TitanGameManager::Surrender() {
    if (!TryEndBattle()) return;
    GrantRewards(GetStartPositionCount() - 1);
    On::TitanShowEndGameHUD.Post();
}

// Grants the rewards before the ranking is shown, so that they are not lost if the game closes.
void TitanGameManager::GrantRewards(int rank) {
    paidRank = rank;
    if (rank == 0) MissionManager::AddReachedTitanTopOne();
    Utils::Loot(Base::TitanEndGameReward[size_t(rank)].Reward, "Titan end game reward");
}
