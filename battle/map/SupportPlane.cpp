#include "battle/map/SupportPlane.h"

#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"

COMPONENT(Ark, Breakable)
COMPONENT(SupportPlane)

void Ark::Spill(Point where) {
    if (IsCollect) Drops::Collect(Inside, where);
    else BattleRules::S().Drop(Inside, where, {.By = Hop::OnTheSpot});
}

Routine Ark::Falling(Point where, float speed, bool bursts) {
    constexpr float outOfSight = 1.5f;  // above what is seen
    Point from{where.X, Camera::S()->GetVisibleArea().MaxY() + outOfSight};
    Owner().SetWorldPosition(from);
    SetLanded(false);
    chute->SetActive(true);
    co_await MoveToWorld(Owner(), where, {.Seconds = Distance(from, where) / speed, .Curve = Ease::Linear});
    chute->SetActive(false);
    SetLanded(true);
    if (bursts) Break();
}

Routine SupportPlane::Fly(Cargo cargo) {
    Sound::Play("plane", Owner());
    constexpr float height = 2.2f, seconds = 3.2f;
    Tween crossing = CrossView(Owner(), height, seconds);
    co_await Seconds(1);  // until it is above him
    bool isBossLevel = ZoneLevels::S() && ZoneLevels::S()->Level().Mission.Type == MissionType::KillBoss;
    for (auto& find : cargo.Finds) {
        Drop(find, cargo, isBossLevel);
        co_await Seconds(cargo.Delay);
    }
    for (auto& gift : cargo.Gifts) Drop(gift, cargo, false);
    co_await crossing;
    Pool::Release(Owner());
}

void SupportPlane::Drop(const LootData& what, const Cargo& cargo, bool bursts) {
    Human* around = cargo.For ? cargo.For.Get() : Player::S();
    if (!around) return;
    auto& crate = *Pool::Spawn<Ark>(*ark, *Owner().Parent());
    crate.Inside = what;
    crate.IsCollect = cargo.IsCollect;
    crate.Fall(FreePlaceAround(around->Position(), cargo.Radius), cargo.Speed, bursts);
}
