#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct LootData;
struct WheelOfFortuneEntity;

// A sector of the wheel with its prize. It lights up while it is under the pointer.
class WheelOfFortuneItem : public Component {
public:
    Image* itemImage = nullptr;
    Object *content = nullptr, *light = nullptr;
    Text* txtLeft = nullptr;
    FIELDS(itemImage, content, light, txtLeft)

    // Shows a prize and rotates the sector to its position. `newSectorAngle` is the width of each sector in degrees.
    // The sector is grey if its prize is used up.
    void SetUp(const WheelOfFortuneEntity& prize, float newSectorAngle);

protected:
    void LateUpdate() override;

private:
    void ShowRemainingCount(const WheelOfFortuneEntity& prize);
    void ShowReward(const LootData& reward, bool isOutOfStock);

    float sectorAngle = 0;  // width in degrees
};
