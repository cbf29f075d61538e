#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"
#include "ui/menu/Destination.h"

struct RunResult;

// Shown when the hero has died and the run is over. The player already owns the rewards of the completed levels.
class UILose : public UIBackableView {
public:
    Text *txtZone = nullptr, *txtLevel = nullptr;
    RewardList* lootContent = nullptr;
    Object* advice = nullptr;
    Image* imgAdvice = nullptr;
    Text* txtAdvice = nullptr;
    Object* btnAdvice = nullptr;  // leads to the screen that the advice is about
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, txtZone, txtLevel, lootContent, advice, imgAdvice, txtAdvice, btnAdvice,
                 tap2ContinueBtn)
    ACTIONS(FollowAdvice)

    // Closes the panel and returns to the menu.
    void Hide() override;
    // Returns to the menu and opens the screen that the advice is about.
    void FollowAdvice();

protected:
    void OnWake() override;

private:
    void OnLoseGame(const RunResult& result);
    Routine RevealRewards(std::vector<LootData> rewards);
    Routine HideUntilHeroHasFallen();
    // Shows what would help the player. If the panel also shows rewards, advice that the player can only follow during
    // a battle is left out.
    void ShowAdvice(const RunResult& result);

    MenuScreen adviceScreen = MenuScreen::None;
};
