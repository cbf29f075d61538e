#include "ui/settings/Waits.h"

#include "panels/SceneRoot.h"
#include "panels/UILoading.h"
#include "panels/UIWaitting.h"

Hold ShowSpinner() {
    Ref<UIWaitting> spinner = &Panel<UIWaitting>();
    spinner->Show();
    return Hold([spinner] {
        if (spinner) spinner->Hide();
    });
}

void ReloadMenu() {
    UILoading& loading = Panel<UILoading>();
    loading.LoadingSceneAsync("Menu", false,
                              [&loading] { loading.Tap2Continue([&loading] { loading.ActiveSceneAsync(); }); });
}
