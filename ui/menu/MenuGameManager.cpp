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
// Returns the number of medals that the player in last place loses after an arena battle.
CurrencyData GetMedalsOfLastPlace() {
    const CurrencyData noMedals{CurrencyType::Medal, 0};
    auto* lastPlace = Base::TopPvP.Find(int(Base::TopPvP.size()) - 1);
    if (!lastPlace) return noMedals;
    for (const LootData& reward : lastPlace->Reward) {
        const CurrencyData* currency = reward.AsCurrency();
        if (currency && currency->Type == CurrencyType::Medal) return *currency;
    }
    return noMedals;
}

// If the player has left an arena battle early, deducts the medals and points that a player in last place loses.
void ApplyQuitPenalty() {
    if (!std::exchange(Save::General.IsQuitWhilePlayingPvP, false)) return;
    CurrencyData medals = GetMedalsOfLastPlace();
    Save::User.SubtractCurrency(medals);
    Save::General.Spend(GetEnumName(medals.Type), medals.Value);
    Save::Tournament.SubtractPoint(Tuning().Tournament_DefeatPoint, 0);
    Save::MarkRecordsChanged();
}

// Updates and saves the game state when the menu opens and closes.
class MenuGameManager : public Component {
    void OnWake() override {
        GetComponent<MenuGameScene>()->PreviousMode = std::exchange(GameManager::LastBattle, GameMode::Normal);
    }
    void OnStart() override {
        ApplyQuitPenalty();
        if (!Save::Zone.HasCompletedLevel()) Save::Zone.CancelRunAndRefundEnergy();
    }
    void OnDestroy() override { DatasaveManager::Save(); }
};
COMPONENT(MenuGameManager)
}  // namespace
