#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "framework/Events.h"

class Human;

// A marker at the edge of the screen that points at a distant fighter. Its parent is a box that excludes the areas
// covered by the HUD.
class UIDistanceItem : public Component {
public:
    Image* imgIcon = nullptr;
    Object* arrow = nullptr;
    Text* txtDistance = nullptr;
    FIELDS(imgIcon, arrow, txtDistance)

    // Shows the direction and distance from the player to `target`. Hides the marker if the target is close or dead.
    void PointAt(const Human& target);

protected:
    void OnDisable() override { shownPosition.reset(); }

private:
    // Returns the areas in which this marker must not be placed, because it would overlap an earlier sibling. The areas
    // apply to the marker's center. Later siblings avoid this marker instead.
    std::vector<Rect> GetAreasToAvoid() const;
    void PlaceAtScreenBorder(Point playerPosition, Point targetPosition);

    std::optional<Point> shownPosition;  // pixels; empty while the marker is hidden
};

// Shows markers for distant enemies whose arrival was announced by a warning, such as elites.
class UIDistanceHubElite : public Component {
public:
    const Template* itemPrb = nullptr;
    FIELDS(itemPrb)

protected:
    void OnWake() override;
    void LateUpdate() override;  // positions new markers before they are first drawn

private:
    void OnDangerousEnemyAnnounced(Object* enemy);
    void AddEnemyMarker(Enemy& enemy);

    struct Marker {
        Ref<Enemy> Target;
        UIDistanceItem* Item;
        bool HasLivingTarget() const;
    };
    std::vector<Marker> items;
};
