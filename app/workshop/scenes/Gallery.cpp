// A test scene for user interfaces: pages that the player turns, overlapping panels, and a long list. The test scripts
// press its buttons. assets/scenes/gallery.ui defines its objects:
//
//   - An object with the name of a field, such as `zones`, becomes the value of this field.
//   - A button calls an action with the argument in its line: `click=TurnPages(-1)` shows the previous page.
#include "engine/device/Language.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Scroll.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"

namespace {
class Gallery : public SceneRoot {
public:
    MagneticScroll* zones = nullptr;
    Text* txtZone = nullptr;
    UIBackableView *list = nullptr, *controls = nullptr;
    RowList* entries = nullptr;
    UIConfirm* confirm = nullptr;
    UIToast* toast = nullptr;
    UIWaitting* waitPanel = nullptr;
    FIELDS(zones, txtZone, list, controls, entries, confirm, toast, waitPanel)
    ACTIONS(TurnPages, OnPageTurned, OpenListPanel, OpenControlPanel, ConfirmClosing, ShowToast, ShowWaitPanel)

    void TurnPages(int pages) {
        zones->ShowPage(zones->GetPageIndex() + pages);
        OnPageTurned();
    }
    void OnPageTurned() { txtZone->SetTerm("Zone_Name/" + std::to_string(zones->GetPageIndex())); }
    void OpenListPanel() {
        constexpr int entryCount = 500;
        list->Show();
        entries->SetCount(entryCount);
    }
    void OpenControlPanel() { controls->Show(); }
    void ConfirmClosing() {
        confirm->Ask(GreenYesButton, "Notice", "Close all panels?", /*onYes=*/[this] { controls->Hide(); });
    }
    void ShowToast() { toast->Show(Tr("Not enough coins")); }
    void ShowWaitPanel() {
        constexpr int seconds = 2;
        waitPanel->Show(seconds);
    }

protected:
    void OnStart() override { OnPageTurned(); }
};
COMPONENT(Gallery, SceneRoot);
}  // namespace
