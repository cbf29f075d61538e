/*
 * Translates the key and passes the text to the scene's toast, which must be a direct child of the
 * scene's root to be found.
 */
#include "panels/dialogs/ShowToast.h"

#include "engine/device/Language.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIToast.h"

void ShowToast(const std::string& translationKey) {
    if (auto* toast = FindPanel<UIToast>()) toast->ShowRefusal(Tr(translationKey));
}

void ShowNotice(const std::string& translationKey) {
    if (auto* toast = FindPanel<UIToast>()) toast->Show(Tr(translationKey));
}
