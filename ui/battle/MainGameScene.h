#pragma once
#include "battle/campaign/CampaignScreens.h"
#include "ui/battle/BattleScene.h"

// The screens of the campaign's battles, above the map.
class MainGameScene : public BattleScene, public CampaignScreens {
public:
    // The one of this battle; nothing elsewhere.
    static MainGameScene* S();
    // "Zone 10", or the name of the event.
    static std::string NameOfZone(int zone);

    // At once, or behind the loading panel for so many seconds.
    void ToMenu(float loading = 0);

    Routine ChooseFirstCards() override;
    Routine ChooseCards() override;
    Routine ShowLevel() override;
    Routine OfferSpin() override;
    std::vector<LootData> Prizes() const override;
    Routine ShowPrizes() override;
    Routine OfferRevival() override;
    bool IsRevived() const override;
    bool IsFree() const override;

protected:
    void OnWake() override;

private:
    void OnSurrender() { ToMenu(1); }
    void OnReplay();

    Hold atWheel;  // he stands still before it
};
