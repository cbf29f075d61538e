#pragma once
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "save/player/Banners.h"
#include "ui/shop/banner/BannerPrices.h"

// The shop's banner, with the featured hero, the guaranteed rewards and the buttons for draws.
class UIChestBannerS : public Component {
public:
    Object* content = nullptr;  // hidden if the featured hero has no banner
    Image* previewItemImage = nullptr;
    Text *nameOfferTMP = nullptr, *descOfferTMP = nullptr, *timerOfferTMP = nullptr;
    Text* hintOfferTMP = nullptr;   // number of draws until a guaranteed epic piece
    Text* hint2OfferTMP = nullptr;  // number of draws until the guaranteed hero
    Text* txtStock = nullptr;       // number of heroes that can still be drawn in this round
    BannerPrices* prices = nullptr;
    FIELDS(content, previewItemImage, nameOfferTMP, descOfferTMP, timerOfferTMP, hintOfferTMP, hint2OfferTMP, txtStock,
           prices)
    ACTIONS(Open, PreviewOpenOnClicked, OnClickInfo)

    // Pays for one or ten draws, and shows their results.
    void BuyDraws(int drawCount);
    void Open(int drawCount) { BuyDraws(drawCount); }
    // Opens a preview that plays a video of a hero.
    void OpenPreview();
    void PreviewOpenOnClicked() { OpenPreview(); }
    void OnClickInfo();

protected:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

private:
    Image& HeroPicture() const { return *previewItemImage; }
    Text& HeroName() const { return *nameOfferTMP; }
    Text& Description() const { return *descOfferTMP; }
    Text& TimeLeft() const { return *timerOfferTMP; }
    Text& HeroesLeftInRound() const { return *txtStock; }
    Text& EpicHint() const { return *hintOfferTMP; }
    Text& HeroHint() const { return *hint2OfferTMP; }
    SBannerSave& GetCounters() const { return Save::SBanner.GetSBanner(banner->Id); }
    Routine UpdateEverySecond();
    // Finds the banner of the hero that is featured now.
    void UpdateBanner();
    void ShowBanner();
    // Shows the numbers that each draw changes.
    void ShowDrawCounters();
    void UpdateTextCountOpenBox() { ShowDrawCounters(); }

    const SBannerEntity* banner = nullptr;  // the current banner; nullptr if the featured hero has none
};
