#pragma once
#include "ui/battle/choice/UISelectAbilityBase.h"

// The campaign's choices: one before a zone begins, one at each level of the hero. It also says that a level is done.
class UIClearWave : public UISelectAbilityBase {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object *objToast = nullptr, *objClear = nullptr, *objBonus = nullptr;
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    // Until the player has chosen and goes on.
    enum class Why { ZoneBegins, LevelUp };
    Routine Choose(Why why);

protected:
    void OnWake() override;

private:
    void OnClearWave() { Run(Toast(objClear)); }
    void OnBonusStage() { Run(Toast(objBonus)); }
    Routine Toast(Object* which);
};
