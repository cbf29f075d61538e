#pragma once
#include "framework/Events.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// The campaign's choices: one before a zone begins, one at each level of the hero. It also says that a level is done.
class UIClearWave : public UISelectAbilityBase {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object *objToast = nullptr, *objClear = nullptr, *objBonus = nullptr;
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    // What the player chooses counts for that reason; AcceptAbility tells when he has.
    void Open(ShowAbilityType why);

protected:
    void OnWake() override;
    void OnChosen() override { On::AcceptAbility.Post(type); }

private:
    void OnLevelUp() { Open(ShowAbilityType::LevelUp); }
    void OnClearWave() { Run(Toast(objClear)); }
    void OnBonusStage() { Run(Toast(objBonus)); }
    Routine Toast(Object* which);

    ShowAbilityType type = ShowAbilityType::LevelUp;
};
