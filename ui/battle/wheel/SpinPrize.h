#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"

// One place on the wheel, and what it brings.
struct SpinData {
    LootData lootData;
    int Id = 0;                  // the row of its kind
    bool isBigCurrency = false;  // a heap instead of a piece
    bool isPicked = false;       // the wheel will stop here
};

// Shows a prize: on the wheel, or as a card afterwards.
class UISpinPrize : public Component {
public:
    Image *imgFrame = nullptr, *imgIcon = nullptr;
    Image* imgPicked = nullptr;                      // behind a prize that is won, in the colour of its kind
    Text *txtAmount = nullptr, *descText = nullptr;  // cards alone say what it is
    FIELDS(imgFrame, imgIcon, imgPicked, txtAmount, descText)

    void Init(const SpinData& prize);
};

// One of the sixteen places around the wheel.
class UISpinWheelRewardItem : public UISpinPrize {
public:
    Object *highLightGO = nullptr, *pickedGO = nullptr;
    Particles *luckyWheelEffbase = nullptr, *luckyWheelEff5 = nullptr;  // sparks of the light, and those of a great win
    FIELDS_AFTER(UISpinPrize, highLightGO, pickedGO, luckyWheelEffbase, luckyWheelEff5)

    // Shows another prize; nothing is lit or picked any more.
    void Init(const SpinData& prize);
    void SetActiveHighLight(bool visible) { highLightGO->SetActive(visible); }
    // The light passes by: sparks fly.
    void PlaySparks(bool isGreatWin);
    // The light has come to rest here. From now on the place stands above everything else.
    void SetPickItem();
    bool CanPickItem() const { return !pickedGO->IsSelfActive(); }
};
