#include "ui/settings/Waits.h"

#include "engine/device/Language.h"
#include "engine/world/Scene.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UILoading.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"
#include "services/web/WebRequestService.h"

namespace {
constexpr int LockMinutes = 30;
}

Hold ShowSpinner() {
    Ref<UIWaitting> spinner = FindPanel<UIWaitting>();
    if (spinner && spinner->Waits++ == 0) spinner->Show();
    return Hold([spinner] {
        if (spinner && --spinner->Waits == 0) spinner->Hide();
    });
}

void TellUnreachable() {
    if (IsServerTrusted()) Tell("Notification/no_internet_connection");
    else Tell("Server_Not_Trusted");
}

bool IsFree(int64_t since) { return UnbiasedTime::UtcNow().ToUnixTime() - since > LockMinutes * 60; }

void TellWait(int64_t since) {
    int64_t minutes = LockMinutes - (UnbiasedTime::UtcNow().ToUnixTime() - since) / 60;
    Panel<UIToast>().Show(Tr(minutes == 1 ? "Estimated_Wait_Time/1" : "Estimated_Wait_Time", minutes));
}

void ReloadMenu() {
    constexpr float BarSeconds = 1.5f;
    SceneRoot::Current()->AndroidBackButton.IsDisable = true;  // the old menu is still there, behind the panel
    UILoading& loading = Panel<UILoading>();
    // The scene that plays cannot be got ready beforehand; it is loaded at the tap.
    loading.Loading(BarSeconds, [&loading] { loading.Tap2Continue([] { Scenes::Load("Menu"); }); });
}
