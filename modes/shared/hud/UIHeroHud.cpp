#include "battle/fighters/Player.h"
#include "content/battle/LevelUp.h"
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"

namespace {
// Shows the player's level in the arena and the progress to the next level.
class UIHeroHud : public Component {
public:
    Text* txtLevel = nullptr;
    ProgressBar* pgLevel = nullptr;
    FIELDS(txtLevel, pgLevel)

private:
    void Update() override {
        const Player* player = Player::S();
        if (!player) return;
        bool isNewLevel = level != player->Level;
        if (!isNewLevel && progress == player->Progress) return;
        level = player->Level;
        progress = player->Progress;
        txtLevel->SetText(std::to_string(level + 1));
        pgLevel->SetValue(float(std::max(0, progress)), float(Base::LevelUp[level].Exp), !isNewLevel);
    }

    int level = -1, progress = -1;  // currently shown values
};
COMPONENT(UIHeroHud)
}  // namespace
