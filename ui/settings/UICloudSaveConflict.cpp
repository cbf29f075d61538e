#include "ui/settings/UICloudSaveConflict.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/LocalTime.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIConfirm.h"
#include "save/player/User.h"
#include "save/storage/CloudMetadata.h"
#include "services/account/PendingUploads.h"
#include "ui/menu/MenuGameScene.h"
#include "ui/settings/CloudSaveWaits.h"

namespace {
constexpr const char* LineFormat = "{0}:\n<color=#00ff00>{1}</color>";

std::string FormatTimeLine(const std::string& term, DateTime time) {
    return Format(LineFormat, Tr(term), ToLocalTime(time).ToString("yyyy-MM-dd HH:mm"));
}
std::string FormatChapterLine(int lastComplete) { return Format(LineFormat, Tr("Highest_Chapter"), lastComplete + 1); }
}  // namespace

bool UICloudSaveConflict::OpenDialog(CloudSave::DownloadedSave cloudSave, DateTime lastPlayedTime) {
    if (cloudSave.Records.empty()) {
        ShowToast("Cloud_Copy_Unreadable");
        return false;
    }
    if (!MenuGameScene::S()) return false;
    auto& dialog = static_cast<UICloudSaveConflict&>(*UISceneLoader::S().FindOrCreatePanel("UICloudSaveConflict"));
    if (!dialog.IsActive()) dialog.tmpLocalLastSaved->SetText(FormatTimeLine("Last_Played", lastPlayedTime));
    dialog.tmpLocalHighestChapter->SetText(FormatChapterLine(Save::User.LastComplete()));
    dialog.tmpCloudLastSaved->SetText(FormatTimeLine("Last_Saved", cloudSave.UpdatedAt));
    dialog.tmpCloudHighestChapter->SetText(FormatChapterLine(GetLastCompletedZone(cloudSave.Records)));
    dialog.cloud = std::move(cloudSave);
    if (!dialog.IsActive()) dialog.Show();
    return true;
}

void UICloudSaveConflict::Show() {
    UIBackableView::Show();
    conflictHold = CloudSave::ConflictQuestion.SetTemporarily();
}

void UICloudSaveConflict::Hide() {
    UIBackableView::Hide();
    cloud = {};
    conflictHold.Release();
    On::HideUI.Post("UICloudSaveConflict");
}

void UICloudSaveConflict::CloudConfirm() {
    if (!HasCloudSaveCooldownPassed(CloudSave::GetRestoreTime(cloud)))
        return ShowCloudSaveCooldown(CloudSave::GetRestoreTime(cloud));
    GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Overwrite_Local_With_Cloud", true,
                                 [this] { RestoreCloudSave(this); }, {});
}

Task<> UICloudSaveConflict::RestoreCloudSave(Ref<UICloudSaveConflict> dialog) {
    Hold spinner = ShowSpinner();
    std::optional<CloudSave::DownloadedSave> latest = co_await CloudSave::Download();
    spinner.Release();
    if (!dialog || !dialog->IsActive()) co_return;
    const std::string conflictingMark = CloudSave::GetConflictingRevisionId();
    bool isReplaced = !conflictingMark.empty() && conflictingMark != dialog->cloud.RevisionId;
    bool isOlder = latest && latest->UpdatedAt < dialog->cloud.UpdatedAt;  // the server was reset to an older save
    if (!isReplaced || isOlder) co_return dialog->OnYesCloudConfirm();
    if (!latest) co_return ShowServerUnreachable();
    if (OpenDialog(std::move(*latest), {})) ShowToast("Cloud_Copy_Changed");
    else dialog->Hide();  // the displayed cloud save does not exist on the server
}

void UICloudSaveConflict::LocalConfirm() {
    GetPanel<UIConfirm>().OnShow(ConfirmType::NoYes, "Are you sure?", "Overwrite_Cloud_With_Local", true,
                                 [this] { OnYesLocalConfirm(); }, {});
}

void UICloudSaveConflict::OnYesCloudConfirm() {
    if (!CloudSave::RestoreFromCloud(cloud)) return ShowToast("Cannot_Load_Data");
    PendingUploads::UploadIfPending();
    Hide();
    ReloadMenu();
}

void UICloudSaveConflict::OnYesLocalConfirm() {
    CloudSave::KeepLocalProgress(cloud);
    PendingUploads::UploadIfPending();
    Hide();
    ReloadMenu();
}

COMPONENT(UICloudSaveConflict, UIBackableView)
