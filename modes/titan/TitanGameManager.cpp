#include "modes/titan/TitanGameManager.h"

#include "battle/fight/Places.h"
#include "battle/map/MapEdges.h"
#include "engine/base/Time.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "modes/shared/PlayersEqual.h"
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

// Whatever the lobby has said, a bot is about the player's equal: mostly a little less tough.
HeroPvpData Matched(HeroPvpData bot) {
    Strength equal = PlayersEqual(bot.IdHero);
    float health = equal.Hp * Config().BattleHpBotDiffMain / 100;
    float damage = equal.Damage * Config().BattleDmgBotDiffMain / 100;
    bool isTougher = MathExtension::RandomBool();  // one time in three
    bot.Hp = int(equal.Hp + (isTougher ? health : -health));
    bot.Damage = int(Random(equal.Damage - damage, equal.Damage + damage));
    return bot;
}
}  // namespace

TitanGameManager* TitanGameManager::S() { return dynamic_cast<TitanGameManager*>(SideBattle::S()); }

void TitanGameManager::OnWake() {
    Wake(GameMode::Titan, Base::AbilityTitan);
    TeamsSpareEachOther = true;
    Clock().Ticked.Connect(*this, &TitanGameManager::OnTick);
    Clock().Ended.Connect(*this, &TitanGameManager::OnTimeOut);
    Listen(On::TitanReviveSuccess, &TitanGameManager::OnRevived);
}

Color TitanGameManager::ColorOf(const Hero& hero) const { return hero.IsPlayer ? green : white; }

// Bots find it hard to finish a bot who is the titan: that is left to the player.
float TitanGameManager::DamageTaken(const Hero& hero, const DamageData& damage) {
    float value = FreeForAll::DamageTaken(hero, damage);
    bool isAmongBots = !hero.IsPlayer && damage.Source.Get() != Player::S();
    bool isNearlyDown = hero.Hp < hero.MaxHp * Config().GreedTitanHp / 100;
    if (!hero.IsTitan || !isAmongBots || !isNearlyDown) return value;
    if (!RandomInRange(Config().GreedRarityDecreaseDmg / 100)) return value;
    return value * (1 - Config().GreedDecreaseDmgMul / 100);
}

void TitanGameManager::HitByNuclear(DamageData damage) {
    if (Hero* titan = GetTitan()) titan->Hit(damage);
}

Point TitanGameManager::PlaceOfReturn(const Hero& hero) const {
    const Hero* titan = GetTitan();
    if (!titan) return hero.Position();
    return MapEdges::Within(FreePlaceAround(titan->Position(), Config().ReviveDistanceFromTitan), 1);
}

bool TitanGameManager::Sees(const Bot& bot) {
    const Hero* titan = GetTitan();
    return titan && Distance(bot.Position(), titan->Position()) <= Tuning().Tournament_VisionBot;
}

// Hunters close in on the titan, who stomps from one starting place to another.
Point TitanGameManager::AttackGoal(const Bot& bot) {
    const Hero* titan = GetTitan();
    if (!titan) return bot.Position();
    if (titan != &bot) return bot.GroundAround(titan->Position(), Tuning().TitanMaxRadiusFromBot);
    if (Time::Now() >= strollEnd) {
        stroll = AnyPlace();
        strollEnd = Time::Now() + Tuning().DurationAttack;
    }
    return bot.GroundAround(stroll, Tuning().TitanMaxRadiusFromTitan);
}

Routine TitanGameManager::Course() {
    BringHeroes();
    Hold preparing = Suspend();
    Clock().Set(Config().BattleTime);
    On::RunGame.Post();
    co_await PickAbilities();

    Hero* first = Random(Heroes());
    On::TitanShowPickBoss.Post();
    co_await Panel<UITitanPickTitanHUD>().Spin(first);

    On::TitanStartBattle.Post(*first);
    SetTitan(*first);
    co_await Present(first);
    preparing.Release();
    ProtectAll();  // part of it has run out meanwhile
    Clock().Start(Config().BattleTime);
}

// The first picture shows who is the titan and where he stands.
Routine TitanGameManager::Present(Ref<Hero> titan) {
    constexpr float seconds = 1.2f;
    Hold look = Camera::S()->LookAt(titan->Owner());
    co_await Seconds(seconds);
}

void TitanGameManager::BringHeroes() {
    constexpr bool isArmed = false;  // bots are not, either
    Enter(SpawnPlayer(PlaceOf(0), 0, isArmed));
    for (const HeroPvpData& rival : Rivals(Live::ZoneTitan.HeroPvpDatas)) {
        int number = int(Heroes().size());
        Bot& bot = SpawnBot(Matched(rival), PlaceOf(number), number);
        bot.nameHero->Tint = white;  // here a name's colour tells the side
        Enter(bot);
    }
    for (const Hero* hero : Heroes()) records[hero] = {};
    for (Bot* bot : Bots()) PickFor(*bot);
    GiveHeadStart();
}

// What a rival picks before the battle acts at once, and anew as it begins.
void TitanGameManager::PickFor(Bot& bot) {
    for (int i = 0; i < Config().BotAmountAbilities; i++)
        if (auto* picked = bot.PickAtRandom(Tuning().ListIdAbilityTournament)) bot.Picks.HeadStart[picked->Index]++;
}

// Who has picked quickly has to wait for the others one time in three.
Routine TitanGameManager::PickAbilities() {
    constexpr int seconds = 30;
    constexpr float quick = .4f;  // of them are left
    On::TitanShowAbility.Post(Config().AmountAbilities);
    co_await Pick(Config().AmountAbilities, seconds);
    bool waits = Panel<UIPickBatch>().TimeLeft() > quick * seconds && MathExtension::RandomBool();
    On::TitanEndChooseAbility.Post(waits);
    On::TitanWaitOppotunity.Post(waits);
    if (waits) co_await Panel<UITitanPickTitanHUD>().WaitForOthers();
}

Hero* TitanGameManager::GetTitan() const {
    auto found = std::ranges::find_if(Heroes(), [](const Hero* hero) { return hero->IsTitan && !hero->IsDead(); });
    return found == Heroes().end() ? nullptr : *found;
}

Hero* TitanGameManager::GetHeroIsAlive() const {
    std::vector<Hero*> alive = Heroes();
    std::erase_if(alive, [](const Hero* hero) { return hero->IsDead(); });
    return Random(alive);
}

void TitanGameManager::SetTitan(Hero& hero) {
    hero.BecomeTitan();
    records[&hero].Streak = 0;
    if (hero.IsPlayer) MissionManager::AddBecomeTitan();
    ProtectAll();
    ColorNames();
    On::TitanShowTextBecomeTitan.Post(hero);
    On::TitanSetNewTitan.Post(hero);
}

void TitanGameManager::ProtectAll() {
    constexpr float unbreakable = 10000;  // times his health
    auto seconds = float(Config().ImmuneTime);
    for (Hero* hero : Heroes()) {
        if (hero->IsDead()) continue;
        hero->BeImmune(seconds);
        hero->CreateShield(unbreakable, seconds, false);
    }
}

// Red is whoever fights against the player.
void TitanGameManager::ColorNames() {
    const Hero* titan = GetTitan();
    for (Hero* hero : Heroes()) {
        bool isFoe = !hero->IsPlayer && (hero == titan || titan->IsPlayer);
        hero->nameHero->Tint = isFoe ? red : white;
    }
    if (!titan->IsPlayer) Player::S()->nameHero->Tint = green;
}

void TitanGameManager::HeroFalls(Hero& hero, Human* source) {
    if (IsOver()) return;
    auto* killer = dynamic_cast<Hero*>(source);
    if (hero.IsTitan) TitanFalls(hero, killer);
    else HunterFalls(killer);
}

void TitanGameManager::TitanFalls(Hero& titan, Hero* killer) {
    records[&titan].Streak = 0;
    Hero* heir = killer && !killer->IsDead() ? killer : GetHeroIsAlive();
    if (heir) SetTitan(*heir);
    if (killer && killer != &titan) {
        records[killer].KillTitan++;
        if (killer->IsPlayer) MissionManager::AddKillTitanByPlayer();
        Score(*killer);
    }
    On::TitanTitanDie.Post(killer);
}

// With nobody left alive, the crown has waited for the first who is back.
void TitanGameManager::OnRevived(Hero& hero) {
    if (!GetTitan() && !IsOver()) SetTitan(hero);
}

void TitanGameManager::HunterFalls(Hero* killer) {
    if (killer && killer->IsTitan) {
        TitanDataHeroBattle& record = records[killer];
        bool heals = record.KillsToHeal() == 1;
        record.KillHero++;
        record.Streak++;
        if (killer->IsPlayer) MissionManager::AddKillPlayerByTitan();
        Score(*killer);
        if (heals) {
            killer->Heal(killer->MaxHp * Config().GiantHealHpAfterKillHero / 100);
            Pool::Spawn(*killer->effHp, *killer->content);
            On::TitanHeal.Post(*killer);
        }
    }
    On::TitanHeroDie.Post(killer);
}

// Only what he does as the titan makes a streak.
void TitanGameManager::HeroKilled(Hero& killer, const HeroDieData&) { killer.Streak = records[&killer].Streak; }

void TitanGameManager::Score(Hero& hero) {
    hero.Points = records[&hero].Score();
    CalculateRank();
}

void TitanGameManager::OnTimeOut() {
    int place = Player::S()->Top;
    if (!Decide()) return;
    Pay(place);
    On::TitanTimeOut.Post();
}

void TitanGameManager::GiveUp() {
    if (!Decide()) return;
    Pay(Places() - 1);
    On::TitanShowEndGameHUD.Post();
}

// Before anything is shown: whatever becomes of the app over the ranking, he has it.
void TitanGameManager::Pay(int place) {
    paidPlace = place;
    if (place == 0) MissionManager::AddReachedTitanTopOne();
    Utils::Loot(Base::TitanEndGameReward[size_t(place)].Reward, "Titan end game reward");
}
