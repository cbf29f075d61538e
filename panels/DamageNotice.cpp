#include "engine/device/Language.h"
#include "panels/UIToast.h"
#include "save/storage/DamagedRecords.h"

namespace {
// Tells the player once that something he owned could not be read. It stands on the toast.
class DamageNotice : public Component {
    static constexpr float Seconds = 6;

    void OnStart() override {
        if (!DamagedRecords::TakeNews()) return;
        Get<UIToast>()->Show(Tr("Part of your progress could not be read and begins anew. All else is safe."), Seconds);
    }
};
COMPONENT(DamageNotice)
}  // namespace
