#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"

// The hero's level and how near the next one is. It makes room for a boss.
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
    void OnSpawnBoss() { content->SetActive(false); }
    // Players who get no experience have no bar.
    void UpdateVisibility();

    int level = -1, progress = -1;  // as shown
};
