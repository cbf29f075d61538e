#include "ui/settings/Waits.h"

#include "engine/world/Scene.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UILoading.h"
#include "panels/dialogs/UIWaitting.h"
#include "services/web/WebRequestService.h"

Hold ShowSpinner() {
    Ref<UIWaitting> spinner = &Panel<UIWaitting>();
    spinner->Show();
    return Hold([spinner] {
        if (spinner) spinner->Hide();
    });
}

void TellUnreachable() {
    if (IsServerTrusted()) Tell("Notification/no_internet_connection");
    else Tell("Server_Not_Trusted");
}

void ReloadMenu() {
    constexpr float BarSeconds = 1.5f;
    SceneRoot::Current()->AndroidBackButton.IsDisable = true;  // the old menu is still there, behind the panel
    UILoading& loading = Panel<UILoading>();
    // The scene that plays cannot be got ready beforehand; it is loaded at the tap.
    loading.Loading(BarSeconds, [&loading] { loading.Tap2Continue([] { Scenes::Load("Menu"); }); });
}
