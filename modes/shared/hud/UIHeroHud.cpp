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
        const Player* player = GetPlayer();
        const bool hasChanged = player && (shownLevel != player->Level || shownProgress != player->Progress);
        if (hasChanged) ShowLevel(*player);
    }

    void ShowLevel(const Player& player) {
        const bool isNewLevel = shownLevel != player.Level;
        shownLevel = player.Level;
        shownProgress = player.Progress;
        txtLevel->SetText(std::to_string(player.Level + 1));
        const float earnedExperience = float(std::max(0, player.Progress));
        const float requiredExperience = float(Base::LevelUp[player.Level].Exp);
        if (isNewLevel) pgLevel->SetValueImmediately(earnedExperience, requiredExperience);
        else pgLevel->SetValue(earnedExperience, requiredExperience);
    }

    int shownLevel = -1, shownProgress = -1;
};
COMPONENT(UIHeroHud);
}  // namespace
