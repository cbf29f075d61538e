#include "engine/screen/Box.h"
#include "engine/world/Pool.h"
#include "modes/shared/freeforall/FreeForAll.h"
#include "modes/shared/freeforall/RankTimeUp.h"

namespace {
// Shows the ranking during a battle. Rows change places at once, because names that slide over each other are
// unreadable.
class UILeaderBoardHud : public Component {
public:
    const Template* rowPrb = nullptr;
    float Pitch = 54;  // distance between two rows in pixels
    FIELDS(rowPrb, Pitch)

private:
    void AddRow(const Hero& hero) {
        auto* row = Pool::Spawn<RankTimeUp>(*rowPrb, Owner());
        row->Set(hero, FreeForAll::GetCurrent()->GetNameColor(hero));
        rows.push_back(row);
    }

    void LateUpdate() override {
        const std::vector<Hero*>& heroes = FreeForAll::GetCurrent()->GetHeroes();
        while (rows.size() < heroes.size()) AddRow(*heroes[rows.size()]);
        for (size_t i = 0; i < rows.size(); i++) {
            rows[i]->UpdateScore(*heroes[i]);
            rows[i]->GetComponent<Box>()->Top = float(heroes[i]->Top) * Pitch;
        }
    }

    std::vector<RankTimeUp*> rows;  // in the same order as FreeForAll::GetHeroes()
};
COMPONENT(UILeaderBoardHud);
}  // namespace
