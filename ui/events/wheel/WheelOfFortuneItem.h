#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct WheelOfFortuneEntity;

// A sector of the wheel with its prize. It lights up while it is under the pointer.
class WheelOfFortuneItem : public Component {
public:
    Image* itemImage = nullptr;
    Object *content = nullptr, *light = nullptr;
    Text* txtLeft = nullptr;
    FIELDS(itemImage, content, light, txtLeft)

    // Takes its place on a wheel whose sectors are so many degrees wide. It is grey once its wins are used up.
    void SetUp(const WheelOfFortuneEntity& prize, float sectorAngle);

protected:
    void LateUpdate() override;

private:
    float width = 0;
};
