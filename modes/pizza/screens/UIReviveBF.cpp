#include "engine/base/Format.h"
#include "save/Tuning.h"
#include "ui/battle/end/UIRevive.h"

namespace {
// The revival of the pizza battle brings time with it. The back key does not answer for the player.
class UIReviveBF : public UIRevive {
public:
    Text* txtTimeIncrease = nullptr;
    FIELDS_AFTER(UIRevive, txtTimeIncrease)

private:
    void OnWake() override { txtTimeIncrease->SetText(Format("+{0}s", Tuning().TimeIncreaseReviveBF)); }

    bool AndroidBackClick() override { return false; }
};
COMPONENT(UIReviveBF, UIRevive)
}  // namespace
