#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "framework/Events.h"

class Human;

// Points at a fighter whom the player does not see well, from where the way to him leaves what is free of panels.
class UIDistanceItem : public Component {
public:
    Image* imgIcon = nullptr;
    Object* arrow = nullptr;
    Text* txtDistance = nullptr;
    FIELDS(imgIcon, arrow, txtDistance)

    // Where the way from one place to another leaves a rectangle; it begins inside.
    static Point LeavesAt(const Rect& area, Point from, Point to);

    // Shows the way from the player to him.
    void PointAt(const Human& target);

protected:
    void OnDisable() override { hiddenAt = -1; }  // whoever is next may stand in full view

private:
    // Next to whichever of those that were placed before lies there already.
    Point BesideOthers(Point place, const Rect& area, float breadth) const;

    Point stands;  // in the world
    double hiddenAt = -1;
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
    void Mark(Enemy& enemy);

    struct Marked {
        Ref<Enemy> Who;
        UIDistanceItem* Item;
    };
    std::vector<Marked> items;
};
