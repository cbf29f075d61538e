#pragma once
#include "content/Loot.h"
#include "engine/base/Hold.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// How much the player has of a currency. What he has just been given flies in, and is counted as it lands. Meanwhile
// the counter is seen above any panel.
//
//     medals   CurrencyBar Counter type=Medal
class CurrencyBar : public Component {
public:
    CurrencyType type = CurrencyType::Coin;
    Text* valueText = nullptr;
    Image* icon = nullptr;
    FIELDS(type, valueText, icon)

    // The one that is on the screen, a page's own before the menu's; nothing if there is none.
    static CurrencyBar* FindOnScreen(CurrencyType type);
    // Shows less by what the player has just been given, and lets that fly in from there: at once, or in a long stream,
    // as from the piggy bank.
    void AnimateGain(uint64_t amount, Point origin, bool asStream = false);
    bool IsAnimatingGain() const { return flyingAmount > 0; }
    // Also while the sum is there to be read.
    bool IsAbovePanels() const;
    // All counters show less by the money that he has just been given, until the answer ends.
    static Hold HideGains(const std::vector<LootData>& rewards);

protected:
    // How much the player has.
    virtual uint64_t GetAmount() const;
    // How an amount is written.
    virtual std::string FormatAmount(uint64_t amount) const;
    // Counts to what there is now.
    void CountToCurrentAmount(float duration = .4f);
    void OnWake() override;
    void OnEnable() override;
    void Update() override;

private:
    void OnChangeCurrency(CurrencyType type);
    void AddArrivedAmount(uint64_t amount);

    uint64_t flyingAmount = 0;
    double lastArrivalTime = -1;  // when the last of it did, by the real clock
    double shownAmount = 0;
    Tween counting, popping;
};
