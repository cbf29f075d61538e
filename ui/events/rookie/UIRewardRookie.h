#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

struct LootData;
struct RookieRewardEntity;

// A reward for reaching a number of points on the rookie board. It is displayed as a chest or as the icon of the first
// reward.
class UIRewardRookie : public Component {
public:
    Text* txtPoint = nullptr;
    Image* imgChest = nullptr;
    Object *content = nullptr, *objEff = nullptr;
    Object* objRecived = nullptr;  // check mark on the icon of a claimed reward
    Box* line = nullptr;           // marks the position on the bar
    FIELDS(txtPoint, imgChest, content, objRecived, objEff, line)
    ACTIONS(OnClick)

    // Shows a reward, which glows if the player can claim it.
    void Set(const RookieRewardEntity& reward);
    // Grants the reward if the player can claim it.
    void OnClick();

private:
    void ClaimReward();
    void ShowRewardIcon(const LootData& reward, bool isClaimed);
    void SetClaimAnimationVisible(bool isVisible);

    const RookieRewardEntity* entity = nullptr;
};
