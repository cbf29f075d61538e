#pragma once
#include "ui/battle/choice/UISelectAbilityBase.h"

// Offers cards in the campaign before a zone begins and at each level-up. Also announces a cleared wave.
class UIClearWave : public UISelectAbilityBase {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object *objToast = nullptr, *objClear = nullptr, *objBonus = nullptr;
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    enum class OfferReason { ZoneBegins, LevelUp };
    // Opens the panel and waits until the player has taken a card and closed the panel.
    Routine OfferCards(OfferReason reason);

protected:
    void OnWake() override;

private:
    void OnClearWave() { Run(ShowAnnouncement(objClear)); }
    void OnBonusStage() { Run(ShowAnnouncement(objBonus)); }
    Routine ShowAnnouncement(Object* label);
};
