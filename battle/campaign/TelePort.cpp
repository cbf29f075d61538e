#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

// Asks the player whether to leave the zone. Stops the timeout during this question.
void TelePort::OnTeleEnter(Collider&) {
    timeout.Kill();
    auto* confirmDialog = World::Find<UIConfirm>();
    if (!confirmDialog) {
        LeaveZone();
        return;
    }
    constexpr const char *titleKey = "Title Confirm Teleport", *questionKey = "Des Confirm Teleport";
    const auto onYes = [portal = Ref<TelePort>(this)] {
        if (portal) portal->LeaveZone();
    };
    confirmDialog->Ask(ConfirmType::NoYes, titleKey, questionKey, onYes);
}

Routine TelePort::LeaveZoneAfterTimeout() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    LeaveZone();
}

void TelePort::LeaveZone() { Pool::Release(Owner()); }

COMPONENT(TelePort);
