// The dialog that lets the player choose between the saved game on this device and the cloud save. The other one is
// overwritten. ChoosingCloudSave.cpp contains what happens when the player chooses the cloud save.
#include "ui/settings/UICloudSaveConflict.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/LocalTime.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/User.h"
#include "save/storage/CloudSaveText.h"
#include "services/account/CloudRevisions.h"
#include "services/account/PendingUploads.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
constexpr const char* LineFormat = "{0}:\n<color=green>{1}</color>";

std::string FormatTimeLine(const std::string& term, DateTime time) {
    return Format(LineFormat, Tr(term), ToLocalTime(time).ToString("yyyy-MM-dd HH:mm"));
}
std::string FormatChapterLine(int lastComplete) { return Format(LineFormat, Tr("Highest_Chapter"), lastComplete + 1); }
}  // namespace

// Returns whether the dialog is open afterwards.
bool UICloudSaveConflict::OpenDialog(CloudSave::DownloadedSave cloudSave, DateTime lastPlayedTime) {
    const bool isReadable = IsReadable(cloudSave);
    const bool isInMenu = GetMenuScene() != nullptr;  // only the menu has this dialog
    if (!isReadable) ShowToast("Cloud_Copy_Unreadable");
    if (!isReadable || !isInMenu) return false;
    UIBackableView* panel = UISceneLoader::S().FindOrCreatePanel("UICloudSaveConflict");
    auto& dialog = *panel->GetComponent<UICloudSaveConflict>();
    dialog.CompareWithCloudSave(std::move(cloudSave));
    if (!dialog.IsActive()) {  // if it is already open, only the cloud save can be new
        dialog.LocalTime().SetText(FormatTimeLine("Last_Played", lastPlayedTime));
        dialog.Show();
    }
    return true;
}

void UICloudSaveConflict::CompareWithCloudSave(CloudSave::DownloadedSave cloudSave) {
    LocalChapter().SetText(FormatChapterLine(Save::User.LastComplete()));
    CloudTime().SetText(FormatTimeLine("Last_Saved", cloudSave.UpdatedAt));
    CloudChapter().SetText(FormatChapterLine(GetLastCompletedZone(cloudSave.Records)));
    cloud = std::move(cloudSave);
}

void UICloudSaveConflict::Show() {
    UIBackableView::Show();
    uploadPause = CloudSave::ConflictQuestion.SetTemporarily();  // there are no uploads until the player has answered
}

void UICloudSaveConflict::Hide() {
    UIBackableView::Hide();
    cloud = {};
    uploadPause.Release();
    On::HideUI.Post("UICloudSaveConflict");
}

void UICloudSaveConflict::ChooseLocalSave() {
    GetPanel<UIConfirm>().Ask(GreenYesButton, "Are you sure?", "Overwrite_Cloud_With_Local",
                              [this] { KeepLocalSave(); });
}

void UICloudSaveConflict::KeepLocalSave() {
    CloudSave::KeepLocalProgress(cloud);
    CloseAndReloadMenu();
}

void UICloudSaveConflict::CloseAndReloadMenu() {
    Hide();  // first, because there are no uploads while the dialog is open
    PendingUploads::SyncWithCloud();
    ReloadMenu();
}

COMPONENT(UICloudSaveConflict, UIBackableView);
