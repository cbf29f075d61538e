#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"

// Shows the hero's level and the progress to the next level. Hidden during a boss fight.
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
    // Hides the bar in battles without experience points, and shows it otherwise.
    void UpdateVisibility();

    int shownLevel = -1, shownExperience = -1;  // -1 = none
};
