#include "engine/device/Language.h"
#include "panels/dialogs/UIToast.h"
#include "save/RecordList.h"
#include "save/storage/DamagedRecords.h"

namespace {
// Shows a message once if a part of the saved game was unreadable. This component exists in the menu and in battles,
// because the game starts with the first battle if the whole saved game is lost.
class DamageNotice : public Component {
    static constexpr float DisplayDuration = 6;

    void OnStart() override {
        if (!DamagedRecords::ConsumeDataLossNotification()) return;
        bool isEverythingLost = DamagedRecords::GetRecordNames().size() == GetAllRecords().size();
        std::string message = isEverythingLost
                                  ? Tr("Your progress could not be read and begins anew.")
                                  : Tr("Part of your progress could not be read and begins anew. All else is safe.");
        GetComponent<UIToast>()->Show(message, DisplayDuration);
    }
};
COMPONENT(DamageNotice);
}  // namespace
