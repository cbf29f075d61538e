#pragma once
#include "engine/screen/Text.h"
#include "engine/world/Object.h"

// The section of the settings that uploads and restores the cloud save.
class CloudSection : public Component {
public:
    Object *btnSave = nullptr, *btnSaved = nullptr, *btnLoad = nullptr, *btnLoaded = nullptr;
    Text *tmpLastSaved = nullptr, *txtWhere = nullptr;
    FIELDS(btnSave, btnSaved, btnLoad, btnLoaded, tmpLastSaved, txtWhere)
    ACTIONS(SaveDataCloud, SavedDataCloud, LoadDataCloud, LoadedDataCloud)

    // Called when the player taps one of the two buttons.
    void Upload();
    void SaveDataCloud() { Upload(); }
    void Restore();
    void LoadDataCloud() { Restore(); }

    // Called when the player taps the gray replacement of a button during its cooldown.
    void ExplainUploadCooldown();
    void SavedDataCloud() { ExplainUploadCooldown(); }
    void ExplainRestoreCooldown();
    void LoadedDataCloud() { ExplainRestoreCooldown(); }

private:
    Object& UploadButton() const { return *btnSave; }
    Object& GrayUploadButton() const { return *btnSaved; }
    Object& RestoreButton() const { return *btnLoad; }
    Object& GrayRestoreButton() const { return *btnLoaded; }
    Text& LastUploadTime() const { return *tmpLastSaved; }
    Text& SaveLocation() const { return *txtWhere; }

    void OnWake() override;
    void OnEnable() override { Redraw(); }
    void Redraw();
    void UpdateUISyncSave() { Redraw(); }
    void ShowLastUploadTime();
    // Shows the remaining cooldown. If it has just ended, shows the normal button again instead.
    void ExplainCooldown(int64_t lastTransferTime);
};
