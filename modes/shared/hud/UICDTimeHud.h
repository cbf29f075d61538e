#pragma once
#include "engine/screen/Text.h"

// Shows the clock of the battle, and its last seconds large in the middle of the screen.
class UICDTimeHud : public Component {
public:
    Text* txtTime = nullptr;
    Text* txtFinal = nullptr;  // may be absent
    FIELDS(txtTime, txtFinal)

protected:
    void LateUpdate() override;

private:
    int shown = -1;
};
