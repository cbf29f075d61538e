#pragma once
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"

// The chest in the shop that can contain heroes.
class UIHeroChestItem : public Component {
public:
    Puppet* graphicAnim = nullptr;
    Text *descTMP = nullptr, *hintOfferTMP = nullptr, *hint2OfferTMP = nullptr, *timerOfferTMP = nullptr;
    Text *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;
    FIELDS(graphicAnim, descTMP, hintOfferTMP, hint2OfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    // Buys one or ten chests and opens them.
    void BuyChests(int chestCount);
    void Open(int chestCount) { BuyChests(chestCount); }

private:
    // Clear names for the parts of the card.
    Puppet& HeroFigure() const { return *graphicAnim; }
    Text& Description() const { return *descTMP; }
    Text& EpicHint() const { return *hintOfferTMP; }   // openings until a guaranteed epic piece
    Text& HeroHint() const { return *hint2OfferTMP; }  // openings until a guaranteed hero
    Text& TimeLeftInRound() const { return *timerOfferTMP; }
    Text& PriceOfOne() const { return *openGem1XTMP; }
    Text& PriceOfTen() const { return *openGem10XTMP; }

    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }
    Routine UpdateEverySecond();
    void ShowChest();
    void ShowHeroAsContent(int heroId);
    void ShowKeysAsContent();
    void ShowTexts(const std::string& textKeyPrefix, int heroId);
};
