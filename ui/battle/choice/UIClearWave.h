#pragma once
#include "framework/Events.h"
#include "ui/battle/choice/UISelectAbilityBase.h"
#include "ui/battle/hud/UIMainGame.h"

// The campaign's choices: one before a zone begins, one at each level of the hero. It also says that a level is done.
class UIClearWave : public UISelectAbilityBase, public IStartingAbility {
public:
    Object *objTitleStarting = nullptr, *objTitleLevelUp = nullptr;
    Object *objToast = nullptr, *objClear = nullptr, *objBonus = nullptr;
    FIELDS_AFTER(UISelectAbilityBase, objTitleStarting, objTitleLevelUp, objToast, objClear, objBonus)

    // What the player begins a zone with.
    void StartingAbility() override { Run(Start()); }

protected:
    void OnWake() override;
    AbilityData& Picks() override;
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
