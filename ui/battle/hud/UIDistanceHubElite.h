#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Template.h"
#include "framework/Events.h"

class Human;

// Points from the border of the screen at a fighter who is too far away to be seen.
class UIDistanceItem : public Component {
public:
    Image* imgIcon = nullptr;
    Object* arrow = nullptr;
    Text* txtDistance = nullptr;
    FIELDS(imgIcon, arrow, txtDistance)

    // Where the marker stands for something in that direction: from the middle of the border's rectangle, in parts of
    // its size, to the right and up.
    static Vec OnBorder(float degrees);

    // Shows the way there from the player within an area of that size.
    void PointAt(const Human& target, Vec area);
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
