#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"

// Once the hero has come, there is time to answer.
void TelePort::OnTeleEnter(Collider&) {
    waiting.Kill();
    if (auto* confirm = World::Find<UIConfirm>())
        confirm->OnShow(ConfirmType::NoYes, "Title Confirm Teleport", "Des Confirm Teleport", true,
                        [me = Ref<TelePort>(this)] {
                            if (me) me->GoOn();
                        },
                        {});
    else GoOn();
}

Routine TelePort::GoOnAlone() {
    co_await Seconds(Tuning().TimeAutoNextBonusStage);
    GoOn();
}

void TelePort::GoOn() { Pool::Release(Owner()); }

COMPONENT(TelePort)
