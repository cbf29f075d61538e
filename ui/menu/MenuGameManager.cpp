#include "content/arena/Arena.h"
#include "framework/GameManager.h"
#include "save/DatasaveManager.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "save/run/Zone.h"
#include "ui/menu/MenuGameScene.h"

namespace {
// What the last place in the arena brings in medals.
CurrencyData MedalsOfTheLast() {
    auto* last = Base::TopPvP.Find(int(Base::TopPvP.size()) - 1);
    for (auto& reward : last ? last->Reward : std::vector<LootData>())
        if (auto* medals = reward.Currency(); medals && medals->Type == CurrencyType::Medal) return *medals;
    return {CurrencyType::Medal, 0};
}

// Whoever runs away from an arena battle pays as the last one.
void PayForRunningAway() {
    if (!std::exchange(Save::General.IsQuitWhilePlayingPvP, false)) return;
    CurrencyData medals = MedalsOfTheLast();
    Save::User.SubtractCurrency(medals);
    Save::General.Spend(NameOf(medals.Type), medals.Value);
    Save::Tournament.SubtractPoint(Tuning().Tournament_DefeatPoint, 0);
    Save::MarkChanged();
}

// What the menu does for the rest of the game when it begins and ends.
class MenuGameManager : public Component {
    void OnWake() override {
        Get<MenuGameScene>()->PreviousMode = std::exchange(GameManager::LastBattle, GameMode::Normal);
    }
    void OnStart() override {
        PayForRunningAway();
        if (!Save::Zone.IsUnfinished()) Save::Zone.CancelRun();
    }
    void OnDestroy() override { DatasaveManager::Save(); }
};
COMPONENT(MenuGameManager)
}  // namespace
