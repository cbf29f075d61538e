#include "modes/arena/PvpGameManager.h"

#include <numeric>

#include "battle/enemies/EnemyDieData.h"
#include "battle/map/Pickup.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Constant.h"
#include "framework/Draws.h"
#include "modes/arena/Contender.h"
#include "modes/arena/Spoils.h"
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
const TopPvPEntity& BonusOf(const Hero& hero) { return hero.Get<Contender>()->GetBonus(); }

Spoils::Fight FightOf(const Hero& killer, const HeroDieData& death) {
    if (death.Auto) return Spoils::Fight::Unseen;
    if (killer.IsPlayer) return Spoils::Fight::PlayerWins;
    return death.Who->IsPlayer ? Spoils::Fight::PlayerLoses : Spoils::Fight::AmongBots;
}

bool IsFarFromPlayer(const Hero& bot) {
    constexpr float beyondSight = 2;  // in the metres that markers show
    float meters = SquaredDistance(bot.Position(), Player::S()->Position()) / Constant::RatioDistance2Player;
    return meters > Tuning().VisiableDistance + beyondSight;
}
}  // namespace

PvpGameManager* PvpGameManager::S() { return dynamic_cast<PvpGameManager*>(SideBattle::S()); }

void PvpGameManager::OnWake() {
    Wake(GameMode::Pvp, Base::AbilityPvp);
    KnivesTurnAlways = EnemiesHuntNearest = MoneyCounts = true;
    CostOfLeaving = "Arena/Des Confirm Home";
    Clock().Ended.Connect(*this, &PvpGameManager::EndCDTime);
    Listen(On::KillEnemy, &PvpGameManager::OnKillEnemy);
}

float PvpGameManager::DamageTaken(const Hero& hero, const DamageData& damage) {
    return FreeForAll::DamageTaken(hero, damage) * (1 + BonusOf(hero).BonusHit);
}

void PvpGameManager::OnNewPlace(Hero& hero) { hero.Get<Contender>()->UpdateSpeed(); }

void PvpGameManager::Looted(Player& player, const LootData& loot) {
    if (auto* money = loot.Currency()) Live::ZonePvp.IncreaseCurrency(player.WithLuck(*money));
}

// Health does not wait for whoever is worse off than the others.
void PvpGameManager::Drop(const LootData& loot, Point from, const Hop& hop) {
    Hop brief = hop;
    if (loot.Type == LootType::Hp) brief.Lasts = Tuning().ExitTimeHp;
    SideBattle::Drop(loot, from, brief);
}

int PvpGameManager::RespawnTime() const { return Tuning().RespawnTime; }

// The player begins anew as far from his fall as can be, and without monsters.
Point PvpGameManager::PlaceOfReturn(const Hero& hero) const {
    if (!hero.IsPlayer) return AnyPlace();
    Point farthest = PlaceOf(0);
    for (int i = 1; i < Places(); i++)
        if (SquaredDistance(PlaceOf(i), hero.Position()) > SquaredDistance(farthest, hero.Position()))
            farthest = PlaceOf(i);
    return farthest;
}

void PvpGameManager::HeroReturns(Hero& hero) {
    if (hero.IsPlayer) Get<ZonePvp>()->Clear();
    FreeForAll::HeroReturns(hero);
}

Routine PvpGameManager::Course() {
    Save::General.IsQuitWhilePlayingPvP = Save::General.IsPlayedPvp = true;
    Save::MarkChanged();
    BringHeroes();
    Clock().Set(Tuning().CooldownTime);

    On::PvpShowSelectAbility.Post();
    co_await Pick(Tuning().PvpAbility_AmountAbility, Tuning().PvpAbility_TimeChooseAbility);
    On::PvpEndChooseSelectAbility.Post(Panel<UIPickBatch>().IsTimeUp());

    On::RunGame.Post();
    Player::S()->Get<Contender>()->StartLearning(*World::Find<UIAbilityHud>());
    for (Bot* bot : Bots()) bot->StartEarning();
    Run(AutoKillBots(), TimingTag::Update);
    Clock().Start(Tuning().CooldownTime);
    FirebaseManager::OnStartPvp();

    co_await NextStep();  // by then all have what they picked
    ShowsLearnt = true;   // and the player learns one thing at a time
}

// Each place has a colour of its own.
void PvpGameManager::BringHeroes() {
    std::vector<int> places(static_cast<size_t>(Places()));
    std::iota(places.begin(), places.end(), 0);
    MathExtension::Shuffle(places);
    auto place = places.begin();
    Enter(SpawnPlayer(PlaceOf(*place), *place));
    GiveHeadStart();  // rivals bring theirs along
    for (const HeroPvpData& rival : Rivals(Live::ZonePvp.HeroPvpDatas)) {
        place++;
        Enter(SpawnBot(rival, PlaceOf(*place), *place));
    }
}

void PvpGameManager::OnPicked() { BotsPick(Tuning().ListIdAbility); }

Routine PvpGameManager::AutoKillBots() {
    for (;;) {
        co_await Seconds(Random(Tuning().TimeAutoKillBot));
        SettleUnseenFight();
    }
}

// Of two bots whom the player cannot see, mostly the one with more points beats the other.
void PvpGameManager::SettleUnseenFight() {
    std::vector<Bot*> unseen = Bots();
    std::erase_if(unseen, [](const Bot* bot) { return bot->IsDead() || !IsFarFromPlayer(*bot); });
    if (unseen.size() < 2) return;
    MathExtension::Shuffle(unseen);
    Bot *stronger = unseen[0], *weaker = unseen[1];
    if (stronger->Points <= weaker->Points) std::swap(stronger, weaker);
    if (MathExtension::RandomInRange(Tuning().RatioTopAutoBotKillBot)) weaker->Die(stronger, true);
    else stronger->Die(weaker, true);
}

void PvpGameManager::Award(Hero& hero, int points, std::optional<Point> where) {
    if (IsOver()) return;
    hero.Get<Contender>()->IncreasePoint(points);
    CalculateRank();
    if (!where || !hero.IsPlayer) return;
    Object& number = Pool::Spawn(*txtExp, World::GetScene());
    number.SetWorldPosition(*where);
    number.FindInChildren<Text>()->SetText("+" + std::to_string(points));
}

void PvpGameManager::OnKillEnemy(const EnemyDieData& death) {
    auto* killer = dynamic_cast<Hero*>(death.Agent.Get());
    if (!killer) return;
    const TopPvPEntity& bonus = BonusOf(*killer);
    Award(*killer, RoundPoints((1 + bonus.BonusExp) * float(Base::Enemy[death.Id].ExpPvp)), death.Position);
    if (MathExtension::RandomInRange(bonus.BonusDropHp + Tuning().RateDropKillEnemyPvp))
        Drop({LootType::Hp, Tuning().PerHpDropKillEnemyPvp}, death.Position, {.By = Hop::OnTheSpot});
}

void PvpGameManager::HeroKilled(Hero& killer, const HeroDieData& death) {
    if (IsOver()) return;
    Spoils spoils = Spoils::Of(death.Who->Points, FightOf(killer, death));
    death.Who->Get<Contender>()->DecreasePoint(spoils.Lost);
    Award(killer, Tuning().ExpKillHero, death.Position);
    if (spoils.ToKiller > 0) Award(killer, spoils.ToKiller);
    DropStar(death.Position, spoils.AsStars);
}

void PvpGameManager::DropStar(Point where, int points) {
    int count = Random(int(Tuning().NumberStar.X), int(Tuning().NumberStar.Y));
    for (int worth : Spoils::Stars(points, count))
        Drop({LootType::Star, worth}, where, {.Lasts = Tuning().ExitTimeStar});
}

// The pay, the ranked result and the end of the penalty are kept in one write, before anything is shown.
void PvpGameManager::EndCDTime() {
    Pickups::S()->Deliver(*Player::S());
    if (!Decide()) return;
    GameManager::EndedWell = true;
    Get<ZonePvp>()->Clear();
    int place = Player::S()->Top;
    pay = ArenaPay::Of(place, Live::ZonePvp.Currency);
    pay.Grant();
    Save::General.IsQuitWhilePlayingPvP = false;
    Save::MarkChanged();
    if (place < PlaceMedal::Podium) On::TournamentVictory.Post();
    else On::TournamentDefeat.Post();
    On::EndCDTime.Post();
    Run(ShowTimeUp(), {}, Segment::Real);
}

Routine PvpGameManager::ShowTimeUp() {
    co_await Seconds(2);
    On::ShowTimeUp.Post();
    FirebaseManager::OnEndPvp(Player::S()->Top);
}
