// A number that shows damage or healing above a fighter. NumberPlacement.cpp chooses its position, and DamageSum.cpp
// adds up hits.
#include "battle/fight/DamageNumber.h"

#include "battle/fight/NumberPlacement.h"
#include "engine/base/Time.h"
#include "engine/pictures/Renderer.h"
#include "engine/screen/Text.h"
#include "engine/view/Camera.h"
#include "engine/view/DrawWorld.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "engine/world/World.h"
#include "framework/Texts.h"
#include "save/Tuning.h"

COMPONENT(DamageNumber);

float DamageNumber::GetDistanceFactor() {
    const Camera* camera = Camera::GetCurrent();
    const float zoom = camera ? camera->GetWorldToScreenTransform().XAxis.X / PixelsPerUnit : 1;
    return 1 / std::min(zoom, 1.f);
}

Color DamageNumber::GetColor() const {
    constexpr Color healGreen{.45f, 1, .35f};
    if (IsHeal(hit.Damage)) return healGreen;
    if (hit.IsOnPlayer || hit.Damage.Agent == ObjectTag::Enemy) return dmgHero;
    return hit.Damage.IsCrit ? dmgCritColor : dmgNormal;
}

void DamageNumber::SetDamage(const DamageData& damage) {
    hit.Damage = damage;
    dmgText->SetText((IsHeal(damage) ? "+" : "") + MathExtension::Show(std::ceil(std::abs(damage.Value))));
    dmgText->Tint = GetColor();
    if (crit) crit->SetActive(damage.IsCrit);
}

void DamageNumber::Appear(const ShownHit& newHit) {
    // Sorting orders. The player's hero is drawn between them.
    constexpr int minOrderOnPlayer = 9, minOrderOnEnemies = 2;
    hit = newHit;
    startTime = Time::Now();
    SetDamage(newHit.Damage);
    const int minOrder = hit.IsOnPlayer ? minOrderOnPlayer : minOrderOnEnemies;
    GetComponent<SortingGroup>()->Order = std::max(hit.FighterSortingOrder + 1, minOrder);
    AppearAtFreePosition();
}

// Returns the area of a boss without its arms and weapons.
static Rect GetAreaOfBody(const Rect& figure) {
    constexpr float relativeWidth = .62f;
    return Rect::FromCenter(figure.Center(), {figure.W * relativeWidth, figure.H});
}

// Returns the position beside the head of a boss, on the side that is closer to the center of the screen.
static Point GetPositionBesideHead(const Rect& body, Vec numberSize) {
    constexpr float headHeight = .8f;  // fraction of the figure's height
    const Camera* camera = Camera::GetCurrent();
    const bool isOnRightSide = camera && body.Center().X > camera->GetVisibleArea().Center().X;
    const float distance = (body.W + numberSize.X) / 2;
    return {body.Center().X + (isOnRightSide ? -distance : distance), body.Y + body.H * headHeight};
}

// If there is no free position, only numbers of the player are shown.
void DamageNumber::AppearAtFreePosition() {
    constexpr float heightOverEnemy = .9f, heightOverPlayer = 1.5f;
    constexpr Vec healOffset{1.4f, -.6f};  // heals are beside the hero, because hits and new abilities are above
    constexpr Vec gap{.3f, .14f};          // minimum space between two numbers
    constexpr float normalScale = .9f;
    const float scale =
        normalScale * GetDistanceFactor() * (hit.Damage.IsCrit ? Tuning().HitTextDmg_CritDmgScaleMul : 1);
    const Vec size = GetTextSize(scale) + gap;
    const Rect bossBody = GetAreaOfBody(hit.HugeFigure);
    const Point start = IsHeal(hit.Damage) ? hit.Position + healOffset : hit.Position;
    const Point bestPosition = bossBody.IsEmpty() ? start + Vec{0, hit.IsOnPlayer ? heightOverPlayer : heightOverEnemy}
                                                  : GetPositionBesideHead(bossBody, size);
    std::vector<Rect> occupiedAreas{bossBody};
    for (const DamageNumber* number : visibleNumbers) occupiedAreas.push_back(number->reservedArea);
    const std::optional<Rect> freeArea = FindAreaForNumber(bestPosition, size, occupiedAreas);
    const bool wouldHideEnemies = !freeArea && !hit.IsOnPlayer;
    if (wouldHideEnemies) {
        Pool::Release(Owner());
        return;
    }
    if (freeArea) reservedArea = *freeArea;
    Owner().SetWorldPosition(bossBody.IsEmpty() ? start : reservedArea.Center());
    Run(PlayAnimation(freeArea ? freeArea->Center() : bestPosition, scale));
}

Vec DamageNumber::GetTextSize(float scale) const {
    constexpr float minWidth = 95;  // pixels; leaves space for the sum of several hits
    const float maxTextWidth = Renderer::GetScreenSize().X;
    const Vec size = dmgText->GetPreferredSize(maxTextWidth);
    return Vec{std::max(size.X, minWidth), size.Y} * scale / PixelsPerUnit;
}

void DamageNumber::OnEnable() {
    reservedArea = {};
    visibleNumbers.push_back(this);
}

void DamageNumber::OnDisable() { std::erase(visibleNumbers, this); }

Routine DamageNumber::PlayAnimation(Point goal, float scale) {
    constexpr float moveDuration = .2f, growDuration = .15f, shrinkDuration = .08f;  // seconds
    constexpr double visibleDuration = .6;                                           // seconds
    constexpr float smallestScale = .75f;  // a smaller number would look like a weak hit
    const Vec smallest{scale * smallestScale, scale * smallestScale};
    Owner().Scale = smallest;
    MoveTo(Owner(), goal, {.Seconds = moveDuration, .Curve = Ease::OutCubic});
    ScaleTo(Owner(), Vec{scale, scale}, {.Seconds = growDuration, .Curve = Ease::OutBack});
    const double endTime = Time::Now() + visibleDuration;
    co_await Until([this, endTime] {
        const bool isHidden = !hit.IsOnPlayer && IsBehindPlayer(reservedArea);
        return isHidden || Time::Now() >= endTime;
    });
    co_await ScaleTo(Owner(), smallest, {.Seconds = shrinkDuration, .Curve = Ease::InQuad});
    Pool::Release(Owner());
}
