#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

// Stops the timeout while the player decides whether to leave.
void TelePort::OnTeleEnter(Collider&) {
    waiting.Kill();
    auto* confirmDialog = World::Find<UIConfirm>();
    if (!confirmDialog) {
        Close();
        return;
    }
    auto closePortal = [portal = Ref<TelePort>(this)] {
        if (portal) portal->Close();
    };
    confirmDialog->Ask(ConfirmType::NoYes, "Title Confirm Teleport", "Des Confirm Teleport", closePortal);
}

Routine TelePort::CloseAfterTimeout() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    Close();
}

void TelePort::Close() { Pool::Release(Owner()); }

COMPONENT(TelePort);
