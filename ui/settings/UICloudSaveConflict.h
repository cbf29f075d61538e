#pragma once
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "services/account/CloudSave.h"

// Sets the profile of this device and the cloud copy side by side, and lets the player keep one. Closing it changes
// nothing.
class UICloudSaveConflict : public UIBackableView {
public:
    Text *tmpCloudLastSaved = nullptr, *tmpCloudHighestChapter = nullptr;
    Text *tmpLocalLastSaved = nullptr, *tmpLocalHighestChapter = nullptr;
    FIELDS_AFTER(UIBackableView, tmpCloudLastSaved, tmpCloudHighestChapter, tmpLocalLastSaved, tmpLocalHighestChapter)
    ACTIONS(CloudConfirm, LocalConfirm)

    // Opens it with that copy, and with the time when he last played here; if it is open, it keeps that. False: this
    // version of the game cannot read the copy, and he is told what to do about it, or he is not in the menu.
    static bool OpenWith(CloudSave::StoredSave stored, DateTime lastPlayed);

    void Show() override;
    void Hide() override;
    // Each asks once more.
    void CloudConfirm();
    void LocalConfirm();

private:
    // Unless another device has stored a later copy since the dialog opened: then it shows that one.
    static Task<> RestoreCloudSave(Ref<UICloudSaveConflict> dialog);
    void OnYesCloudConfirm();
    void OnYesLocalConfirm();

    CloudSave::StoredSave cloud;
    Hold asks;
};
