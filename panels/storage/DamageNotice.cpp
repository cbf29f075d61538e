#include "engine/device/Language.h"
#include "panels/dialogs/UIToast.h"
#include "save/RecordList.h"
#include "save/storage/DamagedRecords.h"

namespace {
// Tells the player once that records were damaged. Exists in the menu and in battles, because a player without records
// starts in a battle.
class DamageNotice : public Component {
    static constexpr float DisplayDuration = 6;

    void OnStart() override {
        if (!DamagedRecords::ConsumeDamageNotification()) return;
        bool isEverythingLost = DamagedRecords::GetRecordNames().size() == GetAllRecords().size();
        std::string message = isEverythingLost
                                  ? Tr("Your progress could not be read and begins anew.")
                                  : Tr("Part of your progress could not be read and begins anew. All else is safe.");
        GetComponent<UIToast>()->Show(message, DisplayDuration);
    }
};
COMPONENT(DamageNotice);
}  // namespace
