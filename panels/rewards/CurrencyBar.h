#pragma once
#include "content/Loot.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "engine/world/Tween.h"

// When the player gains currency, several icons fly into the counter. The icons arrive at about the same time, or one
// by one.
enum class IconArrival { Together, OneByOne };

// Displays how much of a currency the player has. When the player gains currency, icons fly into the counter, and each
// icon increases the displayed number. During this animation, the counter is drawn above all panels.
// Example of a line in a screen template:
//
//     medals   CurrencyBar Counter type=Medal
class CurrencyBar : public Component {
public:
    CurrencyType type = CurrencyType::Coin;
    Text* valueText = nullptr;
    Image* icon = nullptr;
    FIELDS(type, valueText, icon)

    // Returns the topmost visible counter for a currency, or nullptr.
    static CurrencyBar* FindVisibleCounter(CurrencyType type);
    // Lets icons fly from `origin` into the counter, which then increases by `amount`. The player must already have
    // received this amount.
    void AnimateGain(uint64_t amount, Point origin, IconArrival arrival = IconArrival::Together);
    bool HasFlyingIcons() const { return flyingAmount > 0; }
    // Returns true while icons fly into the counter, and for a moment afterwards, so that the player can read the new
    // total. During this time, the counter is drawn above all panels.
    bool IsShowingGain() const;

protected:
    virtual uint64_t GetAmount() const;
    virtual std::string FormatAmount(uint64_t amount) const;
    // Animates the counter to the current amount within `duration` seconds.
    void AnimateToCurrentAmount(float duration = .4f);
    // Shows the current amount without an animation.
    void ShowCurrentAmount();
    void OnWake() override;
    void OnEnable() override;
    void Update() override;

private:
    void OnChangeCurrency(CurrencyType type);
    // Returns the amount that the counter should show: the player's currency without everything that the player has not
    // seen yet.
    uint64_t GetAmountToDisplay() const;
    // Lets an icon fly into the counter. The counter increases by `amount` when the icon arrives.
    void FlyIconToCounter(uint64_t iconIndex, uint64_t amount, Point origin, IconArrival arrival);
    void OnIconArrived(uint64_t iconIndex, uint64_t amount);

    uint64_t flyingAmount = 0;    // currency whose icons have not arrived yet
    double lastArrivalTime = -1;  // real time at which the last icon arrived
    double shownAmount = 0;
    Tween counting, popping;
};
