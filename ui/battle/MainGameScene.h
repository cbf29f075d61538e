#pragma once
#include "battle/campaign/CampaignScreens.h"
#include "ui/battle/BattleScene.h"

// The screens of a campaign battle.
class MainGameScene : public BattleScene, public CampaignScreens {
public:
    // Returns the screens of the current campaign battle, or nullptr elsewhere.
    static MainGameScene* S();
    // Returns the name of a zone, such as "Zone 10", or the name of its event.
    static std::string GetZoneName(int zone);

    // Returns to the menu. If `loadingTime` is not 0, shows the loading panel for that many seconds first.
    void GoToMenu(float loadingTime = 0);

    Routine ChooseFirstCards() override;
    Routine ChooseCards() override;
    Routine ShowLevel() override;
    Routine OfferSpin() override;
    std::vector<LootData> GetPrizes() const override;
    Routine ShowPrizes() override;
    Routine OfferRevival() override;
    bool HasAcceptedRevival() const override;
    bool IsUnobstructed() const override;

protected:
    void OnWake() override;

private:
    void OnSurrender() { GoToMenu(1); }
    void OnReplay();

    Hold wheelPause;  // keeps the heroes paused while the wheel is open
};
