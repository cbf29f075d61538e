// Finds a spot for the health bar, the medal and the name of each hero, so that they cover neither the head nor the
// labels of another hero. If several heroes need the same spot, the player comes first, then the titan, and then the
// hero that is nearest to the player. Only the nearest hero shows its name, and the player while nobody is near.
#include "modes/shared/hud/LabelHeight.h"

#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/screen/Box.h"
#include "engine/view/Puppet.h"

namespace {
// A possible position of the health bar. The player's bar is normally below the feet, and all others are above the
// head.
struct Spot {
    bool IsOnOtherSide = false;  // whether the bar is below the feet instead of above the head, or the reverse
    Vec Offset;                  // from the usual position on this side; positive Y is away from the hero
};
// The first free spot is the best one.
constexpr Spot spotsOfPlayer[] = {{}, {false, {-.5f, 0}}, {false, {.5f, 0}}, {false, {0, .4f}}, {true}};
constexpr Spot spotsOfOthers[] = {{},
                                  {false, {0, .45f}},
                                  {false, {-.95f, .1f}},
                                  {false, {.95f, .1f}},
                                  {true},
                                  {false, {0, .9f}},
                                  {false, {-.95f, .55f}},
                                  {false, {.95f, .55f}},
                                  {true, {0, .45f}}};

// The titan is so large that its bar would be far away from its face in other spots.
constexpr Spot spotsOfTitan[] = {{},
                                 {false, {-.8f, 0}},
                                 {false, {.8f, 0}},
                                 {false, {-1.6f, 0}},
                                 {false, {1.6f, 0}},
                                 {false, {0, .5f}},
                                 {false, {0, 1}}};

constexpr float nameDistance = .4f;  // between the centers of the health bar and the name
constexpr Vec nameSize{1.7f, .36f};

Point GetPlayerPosition() { return GetPlayer()->Position(); }

bool AreOverlapping(const Rect& a, const Rect& b) { return !a.Intersection(b).IsEmpty(); }

// Shows and hides a label only after the reason has lasted for a moment, so that the label does not flicker while
// heroes fight side by side.
class SteadyVisibility {
public:
    bool Update(bool shouldBeVisible) {
        constexpr float delayOfHiding = .05f, delayOfShowing = .3f;  // seconds
        waitingTime = shouldBeVisible == isVisible ? 0 : waitingTime + Time::Delta();
        if (waitingTime > (isVisible ? delayOfHiding : delayOfShowing)) isVisible = shouldBeVisible;
        return isVisible;
    }

private:
    bool isVisible = true;
    float waitingTime = 0;  // seconds since the label should change
};

class HeroLabels : public Component {
public:
    Object *bar = nullptr, *label = nullptr;
    Object* place = nullptr;  // the medal beside the health bar; optional
    FIELDS(bar, label, place)

private:
    void OnWake() override {
        hero = GetComponent<Hero>();
        normalBarSize = GetBarBox().Size;
    }

    void LateUpdate() override {
        constexpr Vec titanBarSize{300, 32};  // pixels
        GetBarBox().Size = hero->IsTitan ? titanBarSize : normalBarSize;
        labelArea = {};
        if (hero->IsDead()) {
            HideLabels();
            return;
        }
        UpdateHopHeight();
        ChooseSpot();
        MoveLabels();
    }

    // Some heroes hop instead of walking. Their labels stay above the highest point of a series of hops.
    void UpdateHopHeight() {
        constexpr float sinkingSpeed = .4f;  // units per second
        Puppet& figure = *hero->GetFigure();
        const Rect figureArea = Rect::FromCenter({}, figure.GetPreferredSize(/*availableWidth=*/0));
        const std::optional<Transform> pose = figure.GetChildTransform(figureArea);
        const float currentHeight = pose ? -pose->Apply(Point()).Y / PixelsPerUnit * figure.Owner().WorldScale().Y : 0;
        hopHeight = std::max(currentHeight, hopHeight - sinkingSpeed * Time::Delta());
    }

    Box& GetBarBox() const { return *hero->objHp->GetComponent<Box>(); }
    std::span<const Spot> GetSpots() const {
        if (hero->IsPlayer) return spotsOfPlayer;
        if (hero->IsTitan) return spotsOfTitan;
        return spotsOfOthers;
    }
    bool IsAboveHead(const Spot& candidate) const { return hero->IsPlayer == candidate.IsOnOtherSide; }

    // Keeps the current spot while it is free, unless there is plenty of room at a better one. Ignores heroes that only
    // pass by.
    void ChooseSpot() {
        constexpr float margin = .2f;                                 // units
        constexpr float shortestStay = .8f, toleratedOverlap = .05f;  // seconds
        const std::span<const Spot> spots = GetSpots();
        const auto isFree = [&](const Spot& candidate, float extraSpace) {
            return IsFree(GetAreaOfBar(GetOffset(candidate)).Expanded(extraSpace));
        };
        spotIndex = std::min(spotIndex, spots.size() - 1);  // titans have other spots
        stayDuration += Time::Delta();
        overlapDuration = hasRoom && isFree(spots[spotIndex], 0) ? 0 : overlapDuration + Time::Delta();
        const bool canStay = hasRoom && overlapDuration < toleratedOverlap;
        if (canStay && stayDuration < shortestStay) return;
        for (size_t i = 0; i < spots.size(); i++) {
            if (canStay && i >= spotIndex) return;
            if (!isFree(spots[i], canStay ? margin : 0)) continue;
            spotIndex = i;
            hasRoom = true;
            stayDuration = overlapDuration = 0;
            return;
        }
        hasRoom = false;
        if (hero->IsPlayer) ChooseSpotWithSmallestOverlap();
    }

    // The player's bar is always visible.
    void ChooseSpotWithSmallestOverlap() {
        constexpr float relevantShare = .6f;  // of the current overlap; avoids frequent changes
        const std::span<const Spot> spots = GetSpots();
        float smallestOverlap = relevantShare * GetOverlapWithHeads(GetAreaOfBar(GetOffset(spots[spotIndex])));
        for (size_t i = 0; i < spots.size(); i++) {
            const float overlap = GetOverlapWithHeads(GetAreaOfBar(GetOffset(spots[i])));
            if (overlap >= smallestOverlap) continue;
            smallestOverlap = overlap;
            spotIndex = i;
        }
    }

    // Returns the area in which a label would cover the heads of other heroes.
    float GetOverlapWithHeads(const Rect& area) const {
        float overlap = 0;
        for (const HeroLabels* other : GetOthers()) {
            const Rect coveredArea = area.Intersection(other->GetAreaWithoutLabels());
            if (!coveredArea.IsEmpty()) overlap += coveredArea.W * coveredArea.H;
        }
        return overlap;
    }

    // Returns the labels of all other living heroes.
    std::vector<const HeroLabels*> GetOthers() const {
        std::vector<const HeroLabels*> others;
        for (const Hero* other : Hero::GetAll()) {
            const auto* labels = other->GetComponent<HeroLabels>();
            if (labels && labels != this && !other->IsDead()) others.push_back(labels);
        }
        return others;
    }

    // Returns the area of the head, or of the whole body if this is the player. Labels of other heroes must not cover
    // it.
    Rect GetAreaWithoutLabels() const {
        constexpr Rect headWithHat{-.7f, -.2f, 1.4f, 1.5f}, wholeBody{-.75f, -1.1f, 1.5f, 2.4f};
        const Rect area = hero->IsPlayer ? wholeBody : headWithHat;
        const float size = hero->giantation->Scale.Y;
        const Point corner = hero->Position() + area.MinCorner().ToVec() * size;
        return {corner.X, corner.Y, area.W * size, area.H * size + hopHeight};
    }

    // Returns the position of the health bar relative to the hero.
    Vec GetOffset(const Spot& candidate) const {
        constexpr float heightAboveHead = 1.52f, heightBelowFeet = -1.4f;
        const bool isAbove = IsAboveHead(candidate);
        const float height =
            isAbove ? GetLabelHeight(heightAboveHead, *hero) + hopHeight : GetLabelHeight(heightBelowFeet, *hero);
        const Vec shift = candidate.Offset * (hero->IsPlayer ? hero->giantation->Scale.Y : 1);
        return {shift.X, height + (isAbove ? shift.Y : -shift.Y)};
    }

    // Returns the area of the health bar and the medal.
    Rect GetAreaOfBar(Vec offset) const {
        constexpr float medalWidth = .45f;
        Rect area = Rect::FromCenter(hero->Position() + offset, GetBarBox().Size / PixelsPerUnit);
        if (place) area = {area.X - medalWidth, area.Y, area.W + medalWidth, area.H};
        return area;
    }

    bool IsFree(const Rect& area) const {
        return std::ranges::none_of(GetOthers(), [&](const HeroLabels* other) {
            const bool mustYield = other->GetRank() < GetRank();
            return AreOverlapping(area, other->GetAreaWithoutLabels()) ||
                   (mustYield && AreOverlapping(area, other->labelArea));
        });
    }

    // Returns a number that is lower for more important heroes.
    float GetRank() const {
        constexpr float rankOfPlayer = -2, rankOfTitan = -1;
        if (hero->IsPlayer) return rankOfPlayer;
        return hero->IsTitan ? rankOfTitan : Distance(hero->Position(), GetPlayerPosition());
    }

    // Hides the health bar of a rival while there is no room for it.
    void MoveLabels() {
        constexpr float speed = .3f;  // share of the distance in each step
        const Spot& chosenSpot = GetSpots()[spotIndex];
        const Vec target = GetOffset(chosenSpot);
        const bool changesSide = !offset || (offset->Y > 0) != (target.Y > 0);  // must not slide over the hero
        offset = changesSide ? target : *offset + (target - *offset) * speed;
        const bool isBarVisible = barVisibility.Update(hasRoom) || hero->IsPlayer;
        const Vec nameOffset{0, IsAboveHead(chosenSpot) ? nameDistance : -nameDistance};
        constexpr Vec medalOffset{-1.02f, 0};
        Show(bar, *offset, isBarVisible);
        Show(place, *offset + medalOffset, isBarVisible);
        if (isBarVisible) labelArea = GetAreaOfBar(target);

        const Rect nameArea = Rect::FromCenter(hero->Position() + target + nameOffset, nameSize);
        const bool isNameVisible = nameVisibility.Update(hasRoom && ShouldShowName() && IsFree(nameArea));
        Show(label, *offset + nameOffset, isNameVisible);
        if (isNameVisible)
            labelArea = {labelArea.X, std::min(labelArea.Y, nameArea.Y), labelArea.W, labelArea.H + nameDistance};
    }

    // The health bar disappears by itself when the hero dies.
    void HideLabels() {
        Show(place, {}, false);
        Show(label, {}, false);
    }

    bool ShouldShowName() const {
        constexpr float anyDistance = 1000, crowdRadius = 8;
        if (hero->IsPlayer) return !Hero::FindNearest(hero->Position(), crowdRadius, hero);
        return hero == Hero::FindNearest(GetPlayerPosition(), anyDistance, GetPlayer());
    }

    static void Show(Object* object, Vec position, bool isVisible) {
        if (!object) return;
        object->Position = Point() + position;
        object->Scale = isVisible ? Vec{1, 1} : Vec{};
    }

    Hero* hero = nullptr;
    Vec normalBarSize;
    size_t spotIndex = 0;
    bool hasRoom = true;
    float stayDuration = 0, overlapDuration = 0;  // seconds at the current spot, and since another hero covers it
    SteadyVisibility barVisibility, nameVisibility;
    float hopHeight = 0;
    std::optional<Vec> offset;  // current position of the health bar relative to the hero
    Rect labelArea;             // empty while the labels are hidden
};
COMPONENT(HeroLabels);
}  // namespace
