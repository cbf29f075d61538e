#include "ui/settings/CloudSaveWaits.h"

#include "engine/device/Language.h"
#include "engine/world/Scene.h"
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UILoading.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"
#include "services/web/WebRequestService.h"

namespace {
constexpr int CooldownMinutes = 30;
constexpr int SecondsPerMinute = 60;

// Hides the spinner when the last pending operation has ended.
void EndWait(UIWaitting& spinner) {
    spinner.WaitCount--;
    if (spinner.WaitCount == 0) spinner.Hide();
}
}  // namespace

ScopedHold ShowSpinner() {
    Ref<UIWaitting> spinner = FindPanel<UIWaitting>();
    if (!spinner) return ScopedHold([] {});
    spinner->WaitCount++;
    if (spinner->WaitCount == 1) spinner->Show();
    return ScopedHold([spinner] {
        if (spinner) EndWait(*spinner);
    });
}

void ShowServerUnreachable() {
    if (IsServerCertificateTrusted()) ShowToast("Notification/no_internet_connection");
    else ShowToast("Server_Not_Trusted");
}

bool HasCloudSaveCooldownPassed(int64_t lastTransferTime) {
    return UnbiasedTime::UtcNow().ToUnixTime() - lastTransferTime > CooldownMinutes * SecondsPerMinute;
}

void ShowCloudSaveCooldown(int64_t lastTransferTime) {
    const int64_t elapsedMinutes = (UnbiasedTime::UtcNow().ToUnixTime() - lastTransferTime) / SecondsPerMinute;
    const int64_t remainingMinutes = CooldownMinutes - elapsedMinutes;
    const char* term = remainingMinutes == 1 ? "Estimated_Wait_Time/1" : "Estimated_Wait_Time";
    GetPanel<UIToast>().ShowRefusal(Tr(term, remainingMinutes));
}

void ReloadMenu() {
    constexpr float BarDuration = 1.5f;
    // Disables the back key, because the old menu would still react to it behind the loading panel.
    SceneRoot::GetCurrent()->AndroidBackButton.IsDisable = true;
    UILoading& loading = GetPanel<UILoading>();
    // The menu is the current scene, so it cannot be preloaded. It is loaded only after the player has tapped.
    loading.FillBar(BarDuration, [&loading] { loading.ShowTapPrompt([] { Scenes::Load("Menu"); }); });
}
