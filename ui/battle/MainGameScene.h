#pragma once
#include "battle/campaign/CampaignScreens.h"
#include "ui/battle/BattleScene.h"

// The screens of the campaign's battles, above the map.
class MainGameScene : public BattleScene, public CampaignScreens {
public:
    // The one of this battle; nothing elsewhere.
    static MainGameScene* S();
    // "Zone 10", or the name of the event.
    static std::string GetZoneName(int zone);

    // At once, or behind the loading panel for so many seconds.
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

    Hold wheelPause;  // he stands still before it
};
