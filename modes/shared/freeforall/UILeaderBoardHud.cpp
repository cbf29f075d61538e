#include "engine/base/Time.h"
#include "engine/screen/Box.h"
#include "engine/world/Pool.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/RankTimeUp.h"

namespace {
// Shows the ranking during a battle. Rows slide to their new position when the order changes.
class UILeaderBoardHud : public Component {
public:
    const Template* rowPrb = nullptr;
    float Pitch = 54;  // distance between two rows in pixels
    FIELDS(rowPrb, Pitch)

private:
    void AddRow(const Hero& hero) {
        auto* row = Pool::Spawn<RankTimeUp>(*rowPrb, Owner());
        row->Set(hero, FreeForAll::GetCurrent()->GetNameColor(hero));
        row->GetComponent<Box>()->Top = GetRowTop(hero.Top);
        rows.push_back(row);
    }

    void LateUpdate() override {
        const std::vector<Hero*>& heroes = FreeForAll::GetCurrent()->GetHeroes();
        while (rows.size() < heroes.size()) AddRow(*heroes[rows.size()]);
        for (size_t i = 0; i < rows.size(); i++) {
            rows[i]->UpdateScore(*heroes[i]);
            MoveTowardsRank(*rows[i], heroes[i]->Top);
        }
    }

    // Returns the distance between the top of the ranking and the row with this rank, in pixels.
    float GetRowTop(int rank) const { return float(rank) * Pitch; }

    void MoveTowardsRank(RankTimeUp& row, int rank) {
        constexpr float rowsPerSecond = 8;
        const float maxStep = rowsPerSecond * Pitch * Time::Delta();
        float& top = row.GetComponent<Box>()->Top;
        top += std::clamp(GetRowTop(rank) - top, -maxStep, maxStep);
    }

    std::vector<RankTimeUp*> rows;  // in the same order as FreeForAll::GetHeroes()
};
COMPONENT(UILeaderBoardHud);
}  // namespace
