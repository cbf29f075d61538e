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

    // Loads the menu immediately.
    static void LoadMenu();
    // Shows the loading panel for `loadingScreenDuration` seconds and then loads the menu.
    void GoToMenu(float loadingScreenDuration);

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
    void OnSurrender();
    void OnReplay();
};
