#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct RookieRewardEntity;

// What so many points of the rookie board bring: a chest, or its first reward.
class UIRewardRookie : public Component {
public:
    Text* txtPoint = nullptr;
    Image* imgChest = nullptr;
    Object *content = nullptr, *objRecived = nullptr, *objEff = nullptr;
    Box* line = nullptr;  // marks its place on the bar
    FIELDS(txtPoint, imgChest, content, objRecived, objEff, line)
    ACTIONS(OnClick)

    // It glows while it is due.
    void Set(const RookieRewardEntity& milestone);
    // Gives it, if it is due.
    void OnClick();

private:
    const RookieRewardEntity* entity = nullptr;
};
