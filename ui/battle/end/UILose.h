#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"

struct RunResult;

// The hero has fallen for good. What the levels before that have brought is his already.
class UILose : public UIBackableView {
public:
    Text *txtZone = nullptr, *txtLevel = nullptr;
    RewardList* lootContent = nullptr;
    Object* advice = nullptr;
    Image* imgAdvice = nullptr;
    Text* txtAdvice = nullptr;
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, txtZone, txtLevel, lootContent, advice, imgAdvice, txtAdvice, tap2ContinueBtn)

    // Back to the menu.
    void Hide() override;

protected:
    void OnWake() override;

private:
    void OnLoseGame(const RunResult& end);
    Routine RevealRewards(std::vector<LootData> rewards);
};
