#include "ui/battle/LearntList.h"

#include "battle/abilities/Cards.h"
#include "battle/abilities/Evolutions.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "ui/battle/choice/AbilityDisplay.h"

// A row with the name and level of a learnt ability.
class LearntRow : public Component {
public:
    Image* imgIcon = nullptr;
    Text *txtName = nullptr, *txtLevel = nullptr;
    FIELDS(imgIcon, txtName, txtLevel)

    void Set(const AbilityEntity& ability) {
        imgIcon->SetPicture(AbilityDisplay::GetCurrentIconName(ability));
        txtName->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
        if (Cards::HasLearntBranch(ability, Ultimate)) txtLevel->SetTerm("Ultimate");
        else txtLevel->SetTerm("Lv {0}", {Cards::GetAbilityLevel(ability)});
    }
};
COMPONENT(LearntRow);
COMPONENT(LearntList);

void LearntList::ShowLearntAbilities() {
    std::vector<const AbilityEntity*> abilities = Cards::GetLearntAbilities(AbilityStyle::Attack);
    for (auto* defense : Cards::GetLearntAbilities(AbilityStyle::Defense)) abilities.push_back(defense);
    FillRows(Owner(), *rowPrb, abilities, [](LearntRow& row, const AbilityEntity* ability) { row.Set(*ability); });
}
