#include "battle/campaign/TelePort.h"

#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/Tuning.h"
#include "services/analytics/FirebaseManager.h"

void TelePort::Set(bool win) {
    isWin = win;
    used = false;
    waiting = Run(GoOnAlone());
}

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

void TelePort::GoOn() {
    if (std::exchange(used, true)) return;
    FirebaseManager::OnLevelBonusComplete();
    Pool::GiveBack(Owner());
    if (isWin) On::WinGame.Post();
    else On::AcceptAbility.Post(ShowAbilityType::ClearWave);
}

COMPONENT(TelePort)
