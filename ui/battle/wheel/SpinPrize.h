#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/view/Particles.h"

// A prize in a slot of the lucky wheel.
struct SpinData {
    // Code uses the functions below.
    LootData lootData;
    int Id = 0;
    bool isBigCurrency = false;
    bool isPicked = false;

    static SpinData Create(const LootData& reward, int tableRow, bool isPile) {
        return {.lootData = reward, .Id = tableRow, .isBigCurrency = isPile};
    }
    const LootData& Reward() const { return lootData; }
    // Index of the row in Base::LuckyWheel from which the prize comes.
    int TableRow() const { return Id; }
    // Whether to show a pile of the currency instead of a single piece.
    bool IsPile() const { return isBigCurrency; }
    // Whether the player wins the prize.
    bool IsWon() const { return isPicked; }
    void MarkAsWon() { isPicked = true; }
};

// Shows a prize on the wheel or on a card.
class UISpinPrize : public Component {
public:
    Image *imgFrame = nullptr, *imgIcon = nullptr;
    Image* imgPicked = nullptr;
    Text *txtAmount = nullptr, *descText = nullptr;  // `descText` exists only on cards
    FIELDS(imgFrame, imgIcon, imgPicked, txtAmount, descText)

    void Init(const SpinData& prize);

protected:
    // The background in the color of the prize's type. On the wheel, it is visible only for prizes that were won.
    Image& ColoredBackground() const { return *imgPicked; }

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
    Particles *luckyWheelEffbase = nullptr, *luckyWheelEff5 = nullptr;
    FIELDS_AFTER(UISpinPrize, highLightGO, pickedGO, luckyWheelEffbase, luckyWheelEff5)

    // Shows a new prize and resets the highlights.
    void Init(const SpinData& prize);
    void SetActiveHighLight(bool isHighlighted) { highLightGO->SetActive(isHighlighted); }
    // Highlights the slot and plays sparks. `isGreatWin` selects the larger effect.
    void PlaySparks(bool isGreatWin);
    // Marks the slot as won and draws it above all other slots.
    void MarkAsWon();
    void SetPickItem() { MarkAsWon(); }
    bool IsMarkedAsWon() const { return CheckMark().IsSelfActive(); }
    bool CanPickItem() const { return !IsMarkedAsWon(); }

private:
    Object& CheckMark() const { return *pickedGO; }
    Particles& FewSparks() const { return *luckyWheelEffbase; }
    Particles& ManySparks() const { return *luckyWheelEff5; }
    void ShowWhetherWon(bool isWon);
};
