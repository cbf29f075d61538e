#include "ui/battle/LearntList.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "ui/battle/choice/AbilityLook.h"

// A row with the name and level of a learnt ability.
class LearntRow : public Component {
public:
    Image* imgIcon = nullptr;
    Text *txtName = nullptr, *txtLevel = nullptr;
    FIELDS(imgIcon, txtName, txtLevel)

    void Set(const AbilityEntity& ability) {
        imgIcon->SetPicture(AbilityLook::GetOwnedIcon(ability));
        txtName->SetTerm(AbilityLook::GetNameKey(ability));
        if (Cards::HasBranch(ability, Ultimate)) txtLevel->SetTerm("Ultimate");
        else txtLevel->SetTerm("Lv {0}", {Cards::GetLevel(ability)});
    }
};
COMPONENT(LearntRow)
COMPONENT(LearntList)

void LearntList::Show() {
    auto learnt = Cards::GetLearnt(AbilityStyle::Attack);
    for (auto* defense : Cards::GetLearnt(AbilityStyle::Defense)) learnt.push_back(defense);
    FillRows(Owner(), *rowPrb, learnt, [](LearntRow& row, const AbilityEntity* ability) { row.Set(*ability); });
}
