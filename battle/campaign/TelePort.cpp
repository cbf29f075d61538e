#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

// Stops the timeout while the player decides whether to leave.
void TelePort::OnTeleEnter(Collider&) {
    waiting.Kill();
    if (auto* confirm = World::Find<UIConfirm>())
        confirm->OnShow(ConfirmType::NoYes, "Title Confirm Teleport", "Des Confirm Teleport", true,
                        [me = Ref<TelePort>(this)] {
                            if (me) me->Close();
                        },
                        {});
    else Close();
}

Routine TelePort::CloseAfterTimeout() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    Close();
}

void TelePort::Close() { Pool::Release(Owner()); }

COMPONENT(TelePort)
