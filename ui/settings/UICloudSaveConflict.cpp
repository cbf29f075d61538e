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
constexpr const char* Line = "{0}:\n<color=#00ff00>{1}</color>";

std::string TimeLine(const std::string& term, DateTime time) {
    return Format(Line, Tr(term), ToLocalTime(time).ToString("yyyy-MM-dd HH:mm"));
}
std::string ChapterLine(int lastComplete) { return Format(Line, Tr("Highest_Chapter"), lastComplete + 1); }
}  // namespace

bool UICloudSaveConflict::OpenWith(CloudSave::StoredSave stored, DateTime lastPlayed) {
    if (stored.Copy.empty()) {
        ShowToast("Cloud_Copy_Unreadable");
        return false;
    }
    if (!MenuGameScene::S()) return false;
    auto& dialog = static_cast<UICloudSaveConflict&>(*UISceneLoader::S().Find("UICloudSaveConflict"));
    if (!dialog.IsActive()) dialog.tmpLocalLastSaved->SetText(TimeLine("Last_Played", lastPlayed));
    dialog.tmpLocalHighestChapter->SetText(ChapterLine(Save::User.LastComplete()));
    dialog.tmpCloudLastSaved->SetText(TimeLine("Last_Saved", stored.UpdatedAt));
    dialog.tmpCloudHighestChapter->SetText(ChapterLine(GetLastCompletedZone(stored.Copy)));
    dialog.cloud = std::move(stored);
    if (!dialog.IsActive()) dialog.Show();
    return true;
}

void UICloudSaveConflict::Show() {
    UIBackableView::Show();
    asks = CloudSave::ConflictQuestion.Acquire();
}

void UICloudSaveConflict::Hide() {
    UIBackableView::Hide();
    cloud = {};
    asks.Release();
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
    std::optional<CloudSave::StoredSave> now = co_await CloudSave::Download();
    spinner.Release();
    if (!dialog || !dialog->IsActive()) co_return;
    const std::string inTheWay = CloudSave::GetConflictingMark();
    bool isAnother = !inTheWay.empty() && inTheWay != dialog->cloud.Mark;
    bool isPutBack = now && now->UpdatedAt < dialog->cloud.UpdatedAt;  // the server has an older one again
    if (!isAnother || isPutBack) co_return dialog->OnYesCloudConfirm();
    if (!now) co_return ShowServerUnreachable();
    if (OpenWith(std::move(*now), {})) ShowToast("Cloud_Copy_Changed");
    else dialog->Hide();  // the one that it shows is gone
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
    CloudSave::KeepLocal(cloud);
    PendingUploads::UploadIfPending();
    Hide();
    ReloadMenu();
}

COMPONENT(UICloudSaveConflict, UIBackableView)
