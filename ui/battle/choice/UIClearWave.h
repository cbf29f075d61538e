#pragma once
#include "ui/battle/choice/UISelectAbilityBase.h"

// Offers cards in the campaign before a zone begins and at each level-up. Also announces a cleared wave.
class UIClearWave : public UISelectAbilityBase {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object* objToast = nullptr;  // announcement with one of two labels
    Object* objClear = nullptr;  // label for a cleared wave
    Object* objBonus = nullptr;  // label for a defeated boss
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    enum class OfferReason { ZoneBegins, LevelUp };
    // Opens the panel and waits until the player has taken a card and closed the panel.
    Routine OfferCards(OfferReason reason);

protected:
    void OnWake() override;

private:
    void FitCardsToContent();
    void OnClearWave();
    void OnBonusStage();
    Routine ShowAnnouncement(Object* label, float delay);
};
