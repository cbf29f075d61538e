#include "engine/base/Format.h"
#include "save/Tuning.h"
#include "ui/battle/end/UIRevive.h"

namespace {
// The revival dialog of the pizza battle. It also shows how much time a revival adds. The back key has no effect.
class UIReviveBF : public UIRevive {
public:
    Text* txtTimeIncrease = nullptr;
    FIELDS_AFTER(UIRevive, txtTimeIncrease)

private:
    void OnWake() override { txtTimeIncrease->SetText(Format("+{0}s", Tuning().TimeIncreaseReviveBF)); }

    bool AndroidBackClick() override { return false; }
};
COMPONENT(UIReviveBF, UIRevive);
}  // namespace
