#include "engine/device/Language.h"
#include "panels/dialogs/UIToast.h"
#include "save/RecordList.h"
#include "save/storage/DamagedRecords.h"

namespace {
// Tells the player once that something he owned could not be read. It stands on the toast of the menu, and on that of
// the battle, where he begins who has lost all.
class DamageNotice : public Component {
    static constexpr float Seconds = 6;

    void OnStart() override {
        if (!DamagedRecords::TakeNotification()) return;
        bool isAll = DamagedRecords::GetNames().size() == GetAllRecords().size();
        std::string news = isAll ? Tr("Your progress could not be read and begins anew.")
                                 : Tr("Part of your progress could not be read and begins anew. All else is safe.");
        Get<UIToast>()->Show(news, Seconds);
    }
};
COMPONENT(DamageNotice)
}  // namespace
