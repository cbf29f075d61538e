#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

// Asks the player whether to leave the zone. After this question, the player no longer leaves automatically.
void TelePort::OnTeleEnter(Collider&) {
    automaticLeaving.Kill();
    auto* dialog = World::Find<UIConfirm>();
    if (dialog) AskWhetherToLeave(*dialog);
    else LeaveZone();
}

void TelePort::AskWhetherToLeave(UIConfirm& dialog) {
    constexpr const char *titleKey = "Title Confirm Teleport", *questionKey = "Des Confirm Teleport";
    const auto onYes = [portal = Ref<TelePort>(this)] {
        if (portal) portal->LeaveZone();
    };
    dialog.Ask(GreenYesButton, titleKey, questionKey, onYes);
}

Routine TelePort::LeaveZoneAfterTimeout() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    LeaveZone();
}

void TelePort::LeaveZone() { Pool::Release(Owner()); }

COMPONENT(TelePort);
