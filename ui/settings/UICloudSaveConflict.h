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

    // Opens it with that copy, and with the time when he last played here. False: this version of the game cannot read
    // the copy, and he is told what to do about it, or he is not in the menu.
    static bool Offer(CloudSave::Stored stored, DateTime lastPlayed);

    void Hide() override;
    // Each asks once more.
    void CloudConfirm();
    void LocalConfirm();

private:
    // Unless there is a later copy by now, or something else is lost than he was told.
    static Task<> Take(Ref<UICloudSaveConflict> dialog, std::string told);
    // Another device has stored it since the dialog opened.
    void ShowLater();
    void OnYesCloudConfirm();
    void OnYesLocalConfirm();

    CloudSave::Stored cloud;
};
