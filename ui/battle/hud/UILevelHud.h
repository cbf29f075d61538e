#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"

// Shows the hero's level and the progress to the next level. Hidden from the first boss of a map on, and in battles
// without experience points.
class UILevelHud : public Component {
public:
    Object* content = nullptr;
    Text* txtLevel = nullptr;
    ProgressBar* pgLevel = nullptr;
    FIELDS(content, txtLevel, pgLevel)

    bool IsActive() const { return content->IsSelfActive(); }

protected:
    void OnWake() override;
    void Update() override;

private:
    void OnBossSpawned() { content->SetActive(false); }

    int shownLevel = -1, shownExperience = -1;  // -1 = none
};
