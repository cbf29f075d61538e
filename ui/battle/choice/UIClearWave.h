#pragma once
#include "framework/Events.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// The campaign's choices: one before a zone begins, one at each level of the hero. It also says that a level is done.
class UIClearWave : public UISelectAbilityBase {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object *objToast = nullptr, *objClear = nullptr, *objBonus = nullptr;
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    // Lets the player choose what he begins a zone with; AcceptAbility tells that he has.
    void StartingAbility() { Run(Start()); }

protected:
    void OnWake() override;
    void OnChosen() override { On::AcceptAbility.Post(type); }

private:
    void OnLevelUp(bool) { Open(ShowAbilityType::LevelUp); }
    void OnClearWave() { Run(Toast(objClear, 1)); }
    void OnBonusStage(bool isAfterBoss) { Run(Toast(objBonus, isAfterBoss ? 1 : .1f)); }
    Routine Start();
    void Open(ShowAbilityType why);
    Routine Toast(Object* which, float delay);

    ShowAbilityType type = ShowAbilityType::LevelUp;
};
