#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"

// The player's level in the arena, and how near the next one is. It follows him by itself.
class UIHeroHud : public Component {
public:
    Text* txtLevel = nullptr;
    ProgressBar* pgLevel = nullptr;
    FIELDS(txtLevel, pgLevel)

protected:
    void Update() override;

private:
    int level = -1, progress = -1;  // as shown
};
