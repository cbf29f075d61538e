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
    // Called when the player has chosen the cloud save, or the saved game on this device. Both ask for confirmation.
    void ChooseCloudSave();
    void CloudConfirm() { ChooseCloudSave(); }
    void ChooseLocalSave();
    void LocalConfirm() { ChooseLocalSave(); }

private:
    // Clear names for the texts about both saved games.
    Text& CloudTime() const { return *tmpCloudLastSaved; }
    Text& CloudChapter() const { return *tmpCloudHighestChapter; }
    Text& LocalTime() const { return *tmpLocalLastSaved; }
    Text& LocalChapter() const { return *tmpLocalHighestChapter; }

    // Whether this version of the game can read a cloud save.
    static bool IsReadable(const CloudSave::DownloadedSave& cloudSave) { return !cloudSave.Records.empty(); }
    // Restores the displayed cloud save. If another device has uploaded a newer save since the dialog opened, shows the
    // newer save instead.
    static Task<> RestoreIfCurrent(Ref<UICloudSaveConflict> dialog);
    // Shows a cloud save beside the saved game on this device.
    void CompareWithCloudSave(CloudSave::DownloadedSave cloudSave);
    void ShowNewerCloudSave(CloudSave::DownloadedSave newerSave);
    // Called when the player has confirmed the choice. Close the dialog and reload the menu with the chosen save.
    void RestoreCloudSave();
    void OnYesCloudConfirm() { RestoreCloudSave(); }
    void KeepLocalSave();
    void OnYesLocalConfirm() { KeepLocalSave(); }
    void CloseAndReloadMenu();

    CloudSave::DownloadedSave cloud;  // the displayed cloud save
    ScopedHold uploadPause;
};
