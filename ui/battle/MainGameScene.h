#pragma once
#include "battle/campaign/CampaignScreens.h"
#include "ui/battle/BattleScene.h"

// The screens of a campaign battle.
class MainGameScene : public BattleScene, public CampaignScreens {
public:
    // Returns the scene of the current campaign battle, or nullptr if there is none.
    static MainGameScene* GetCurrent();
    // Returns the translated name of a zone, such as "Zone 10". Event zones have their own names.
    static std::string GetZoneName(int zone);

    // Loads the menu. If `loadingScreenDuration` is greater than 0, shows the loading panel for that many seconds
    // first.
    void GoToMenu(float loadingScreenDuration = 0);

    Routine ShowFirstCards() override;
    Routine ShowLevelUpCards() override;
    Routine ShowRunProgress() override;
    Routine PlayLuckyWheel(std::function<void(const std::vector<LootData>&)> grantPrizes) override;
    Routine OfferRevival() override;
    bool HasAcceptedRevival() const override;
    bool IsTopmostScreen() const override;

protected:
    void OnWake() override;

private:
    void OnSurrender() { GoToMenu(1); }
    void OnReplay();
};
