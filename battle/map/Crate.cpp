// A crate that falls on a parachute. Template files call it `Ark`.
#include "battle/map/Crate.h"

#include "battle/fight/BattleRules.h"
#include "battle/map/Drops.h"
#include "engine/view/Camera.h"
#include "engine/world/Tween.h"

COMPONENT(Ark, Breakable);

void Crate::DropContent(Point position) {
    if (CollectsAutomatically) Drops::SpawnAutoCollectedLoot(HiddenLoot, position);
    else BattleRules::GetCurrent().DropLoot(HiddenLoot, position, {.Offset = DropMotion::NoOffset});
}

Routine Crate::FallAndLand(Point position, float speed, LandingResult landing) {
    constexpr float distanceAboveView = 1.5f;
    const Point start{position.X, Camera::GetCurrent()->GetVisibleArea().MaxY() + distanceAboveView};
    const float fallDuration = Distance(start, position) / speed;
    Owner().SetWorldPosition(start);
    SetLanded(false);
    chute->SetActive(true);
    co_await MoveToWorld(Owner(), position, {.Seconds = fallDuration, .Curve = Ease::Linear});
    chute->SetActive(false);
    SetLanded(true);
    if (landing == LandingResult::BreaksOpen) Break();
}
