#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "services/account/CloudSave.h"

// Compares the saved game on this device with the cloud save, and lets the player keep one of them. Closing the dialog
// changes nothing.
class UICloudSaveConflict : public UIBackableView {
public:
    Text *tmpCloudLastSaved = nullptr, *tmpCloudHighestChapter = nullptr;
    Text *tmpLocalLastSaved = nullptr, *tmpLocalHighestChapter = nullptr;
    FIELDS_AFTER(UIBackableView, tmpCloudLastSaved, tmpCloudHighestChapter, tmpLocalLastSaved, tmpLocalHighestChapter)
    ACTIONS(CloudConfirm, LocalConfirm)

    // Opens the dialog with a cloud save and the last time at which the player played on this device. If the dialog is
    // already open, only replaces the cloud save. Returns false outside of the menu, or if this version of the game
    // cannot read the cloud save.
    static bool OpenDialog(CloudSave::DownloadedSave cloudSave, DateTime lastPlayedTime);

    void Show() override;
    void Hide() override;
    // CloudConfirm() keeps the cloud save, and LocalConfirm() the local one. Both ask for confirmation first.
    void CloudConfirm();
    void LocalConfirm();

private:
    // Restores the cloud save. If another device has uploaded a newer save since the dialog opened, shows the newer
    // save instead.
    static Task<> RestoreCloudSave(Ref<UICloudSaveConflict> dialog);
    // Whether another device has replaced the displayed cloud save. `latestSave` is the cloud save that the server
    // contains now, or nullopt if the download has failed.
    bool WasCloudSaveReplaced(const std::optional<CloudSave::DownloadedSave>& latestSave) const;
    void ShowWithLastPlayedTime(DateTime lastPlayedTime);
    // Shows a cloud save beside the saved game on this device.
    void CompareWithCloudSave(CloudSave::DownloadedSave cloudSave);
    void ShowNewerCloudSaveOrError(std::optional<CloudSave::DownloadedSave> latestSave);
    void OnYesCloudConfirm();
    void OnYesLocalConfirm();
    // Closes the dialog and reloads the menu with the chosen save.
    void ApplyChoice();

    CloudSave::DownloadedSave cloud;
    ScopedHold conflictHold;
};
