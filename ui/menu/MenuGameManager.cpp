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
uint64_t GetMedalCount(const std::vector<LootData>& currencies) {
    for (const LootData& loot : currencies) {
        const CurrencyData* currency = loot.AsCurrency();
        if (currency && currency->Type == CurrencyType::Medal) return currency->Value;
    }
    return 0;
}

// Returns the number of medals that the player in last place loses after an arena battle. The table stores this number
// in `Reward`, although the game deducts these medals.
uint64_t GetMedalLossOfLastPlace() {
    const int lastPlace = int(Base::TopPvP.size()) - 1;  // the first place has the key 0
    const TopPvPEntity* lastPlaceRow = Base::TopPvP.Find(lastPlace);
    return lastPlaceRow ? GetMedalCount(lastPlaceRow->Reward) : 0;
}

// If the player has left an arena battle early, deducts the medals and points that a player in last place loses.
void ApplyQuitPenalty() {
    if (!Save::General.IsQuitWhilePlayingPvP) return;
    Save::General.IsQuitWhilePlayingPvP = false;
    const CurrencyData lostMedals{CurrencyType::Medal, GetMedalLossOfLastPlace()};
    Save::User.SubtractCurrency(lostMedals);
    Save::General.Spend(GetEnumName(lostMedals.Type), lostMedals.Value);
    Save::Tournament.RecordDefeat(Tuning().Tournament_DefeatPoint, 0);
    Save::MarkRecordsChanged();
}

// Updates and saves the game state when the menu opens and closes.
class MenuGameManager : public Component {
    void OnWake() override {
        GetComponent<MenuGameScene>()->PreviousMode = std::exchange(GameManager::MenuTabAfterBattle, GameMode::Normal);
    }
    void OnStart() override {
        ApplyQuitPenalty();
        if (!Save::Zone.HasCompletedAnyLevel()) Save::Zone.CancelInterruptedRun();
    }
    void OnDestroy() override { DatasaveManager::Save(); }
};
COMPONENT(MenuGameManager);
}  // namespace
