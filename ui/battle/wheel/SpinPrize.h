#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"

// A slot of the lucky wheel and its prize.
struct SpinData {
    LootData lootData;
    int Id = 0;                  // index of the row in Base::LuckyWheel from which the prize comes
    bool isBigCurrency = false;  // shows a pile of the currency instead of a single piece
    bool isPicked = false;       // whether the player wins this slot
};

// Shows a prize on the wheel or on a card.
class UISpinPrize : public Component {
public:
    Image *imgFrame = nullptr, *imgIcon = nullptr;
    Image* imgPicked = nullptr;                      // background of a prize that was won, in the color of its type
    Text *txtAmount = nullptr, *descText = nullptr;  // `descText` exists only on cards
    FIELDS(imgFrame, imgIcon, imgPicked, txtAmount, descText)

    void Init(const SpinData& prize);

private:
    void ShowCurrency(const CurrencyData& currency, bool asPile);
    void ShowEquipment(const EquipmentData& piece);
    void ShowLevelUpPrize(int64_t levelCount);
    void ShowTexts(const std::string& amount, const std::string& description);
};

// One of the sixteen slots around the wheel.
class UISpinWheelRewardItem : public UISpinPrize {
public:
    Object *highLightGO = nullptr, *pickedGO = nullptr;
    Particles *luckyWheelEffbase = nullptr, *luckyWheelEff5 = nullptr;  // effects for a normal and a great win
    FIELDS_AFTER(UISpinPrize, highLightGO, pickedGO, luckyWheelEffbase, luckyWheelEff5)

    // Shows a new prize and resets the highlights.
    void Init(const SpinData& prize);
    void SetActiveHighLight(bool isHighlighted) { highLightGO->SetActive(isHighlighted); }
    // Highlights the slot and plays sparks. `isGreatWin` selects the larger effect.
    void PlaySparks(bool isGreatWin);
    // Marks the slot as won and draws it above all other slots.
    void MarkAsWon();
    void SetPickItem() { MarkAsWon(); }
    bool IsMarkedAsWon() const { return pickedGO->IsSelfActive(); }
    bool CanPickItem() const { return !IsMarkedAsWon(); }
};
