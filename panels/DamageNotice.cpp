#include "engine/device/Language.h"
#include "panels/UIToast.h"
#include "save/DatasaveManager.h"

namespace {
// Tells the player once that something he owned could not be read.
class DamageNotice : public Component {
public:
    UIToast* toast = nullptr;
    FIELDS(toast)

private:
    void OnStart() override {
        if (DatasaveManager::IsDamageNews())
            toast->Show(Tr("Part of your progress could not be read and begins anew. All else is safe."), 6);
    }
};
COMPONENT(DamageNotice)
}  // namespace
