#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "framework/Events.h"

class Human;

// Points at a fighter who is out of the picture, from where the way to him leaves the hub that it stands in: that is
// laid where no panel is.
class UIDistanceItem : public Component {
public:
    Image* imgIcon = nullptr;
    Object* arrow = nullptr;
    Text* txtDistance = nullptr;
    FIELDS(imgIcon, arrow, txtDistance)

    // Where the way from one place to another leaves a rectangle; it begins inside.
    static Point GetExitPoint(const Rect& area, Point start, Point end);

    // Shows the way from the player to him.
    void PointAt(const Human& target);

protected:
    void OnDisable() override { shownPosition.reset(); }

private:
    // On the rim, next to whatever stands in the hub before it: a panel, or the markers that were placed earlier.
    Point FindFreeRimPosition(Point position, const Rect& rim, Point center) const;

    std::optional<Point> shownPosition;  // in pixels, while it is shown
};

// A marker for each elite and boss, from its appearance to its death.
class UIDistanceHubElite : public Component {
public:
    const Template* itemPrb = nullptr;
    FIELDS(itemPrb)

protected:
    void OnWake() override;
    void LateUpdate() override;  // whoever has just come is never seen with a marker that points nowhere

private:
    void OnWarningEnemy(Object* enemy);
    void AddMarker(Enemy& enemy);

    struct Marker {
        Ref<Enemy> Target;
        UIDistanceItem* Item;
    };
    std::vector<Marker> items;
};
