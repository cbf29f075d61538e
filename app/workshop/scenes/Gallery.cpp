// A test scene for user interfaces: pages that the player turns, overlapping panels, and a long list. The test scripts
// press its buttons. assets/screens/gallery.ui defines its objects:
//
//   - An object with the name of a field becomes the value of this field. For example, the object `list` becomes
//     `listPanel`, because of StoredAs("list").
//   - A button calls an action with the argument in its line: `click=TurnPages(-1)` shows the previous page.
#include "engine/device/Language.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/RowList.h"
#include "engine/screen/Scroll.h"
#include "panels/SceneRoot.h"
#include "panels/UIToggleButton.h"
#include "panels/dialogs/UIConfirm.h"
#include "panels/dialogs/UIToast.h"
#include "panels/dialogs/UIWaitting.h"

namespace {
class Gallery : public SceneRoot {
public:
    MagneticScroll* zones = nullptr;
    Text* txtZone = nullptr;
    UIBackableView *listPanel = nullptr, *controlPanel = nullptr;
    RowList* entries = nullptr;
    UIConfirm* confirm = nullptr;
    UIToast* toast = nullptr;
    UIWaitting* waitPanel = nullptr;
    FIELDS(zones, txtZone, StoredAs("list") = listPanel, StoredAs("things") = controlPanel, entries, confirm, toast,
           StoredAs("waitting") = waitPanel)
    ACTIONS(TurnPages, OnPageTurned, OpenListPanel, OpenControlPanel, ConfirmClosing, ShowToast, ShowWaitPanel)

    void TurnPages(int pages) {
        zones->ShowPage(zones->GetPageIndex() + pages);
        OnPageTurned();
    }
    void OnPageTurned() { txtZone->SetTerm("Zone_Name/" + std::to_string(zones->GetPageIndex())); }
    void OpenListPanel() {
        constexpr int entryCount = 500;
        listPanel->Show();
        entries->SetCount(entryCount);
    }
    void OpenControlPanel() { controlPanel->Show(); }
    void ConfirmClosing() {
        confirm->Ask(GreenYesButton, "Notice", "Close all panels?", /*onYes=*/[this] { controlPanel->Hide(); });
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

// A row of the long list. The list reuses the visible rows for other entries while the player scrolls.
class GalleryRow : public Component, public ListRow {
public:
    Text* txtName = nullptr;
    FIELDS(txtName)
    ACTIONS(Claim)

    // Called by the list when this row shows another entry.
    void onUpdateItem(int newIndex) override {
        index = newIndex;
        txtName->SetTerm("Row {0}", {index + 1});
    }
    void Claim() { txtName->SetTerm("Row {0} was taken", {index + 1}); }

private:
    int index = 0;
};
COMPONENT(GalleryRow);

// A panel with a progress bar and a language switch.
class GalleryControls : public UIBackableView {
public:
    ProgressBar* bar = nullptr;
    UIToggleButton* toggle = nullptr;
    FIELDS_AFTER(UIBackableView, bar, toggle)
    ACTIONS(SwitchLanguage, FillBar)

    void SwitchLanguage() {
        toggle->SetToggle(!toggle->isOn());
        Language::SetCurrent(toggle->isOn() ? "vi" : "en");
    }
    // Fills another quarter of the bar. Empties a full bar.
    void FillBar() { bar->SetValue(bar->Value() >= 1 ? 0 : bar->Value() + .25f); }
};
COMPONENT(GalleryControls, UIBackableView);
}  // namespace
