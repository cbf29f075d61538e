#pragma once
#include "engine/screen/Text.h"

// Shows the clock of the battle, and its last seconds large below the fighters.
class UICDTimeHud : public Component {
public:
    Text* txtTime = nullptr;
    Text* txtFinal = nullptr;  // may be absent
    int FinalSeconds = 0;      // how many are the last; 0: as the tuning says
    FIELDS(txtTime, txtFinal, FinalSeconds)

    // It counts the last seconds now.
    bool IsInFinalSeconds() const;

protected:
    void LateUpdate() override;

private:
    int shown = -1;
};
