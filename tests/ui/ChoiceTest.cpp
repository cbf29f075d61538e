#include <gtest/gtest.h>

#include "content/Content.h"
#include "content/progression/Equipment.h"
#include "engine/Step.h"
#include "engine/base/Time.h"
#include "engine/device/Language.h"
#include "engine/screen/Screen.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "tests/support/Templates.h"
#include "ui/battle/choice/StarIconImage.h"
#include "ui/battle/choice/UIAbility.h"
#include "ui/battle/choice/UIAbilityItem.h"
#include "ui/battle/choice/UIEvolutionItem.h"

namespace {
class ChoiceTest : public testing::Test {
protected:
    ChoiceTest() {
        LoadScreens();
        for (auto& f : LoadContent("assets/tables")) ADD_FAILURE() << f.ToText();
        World::ReplaceScene("test");
    }
    template <class T>
    T& CreateOnScreen(const char* name) {
        return *Template::Find(name)
                    ->Instantiate(World::GetScene().AddChild("screen").AddComponent<Screen>().Owner())
                    .GetComponent<T>();
    }
};
}  // namespace

TEST_F(ChoiceTest, EquipmentDescribesAbilityBonus) {
    auto& line = CreateOnScreen<UIAbility>("UIAbility");
    EquipmentEntity ring{.Type = EquipmentType::Ring}, weapon{.Type = EquipmentType::MainWeapon};
    line.Set({Stat::Ability, 5}, ring);
    EXPECT_EQ(line.txtName->GetShownText(), "Chain Lightning");
    EXPECT_EQ(line.txtDesc->GetShownText(), "Damage +20%");
    line.Set({Stat::Ability, 1128}, weapon);
    EXPECT_EQ(line.txtDesc->GetShownText(), Tr("Ability_Description/1128"));
    line.Lock();
    EXPECT_FALSE(line.objContent->IsSelfActive());
    EXPECT_TRUE(line.objLock->IsSelfActive());
}

TEST_F(ChoiceTest, AbilityTextsFitOnCards) {
    auto& card = CreateOnScreen<UIAbilityItem>("UIAbilityItem");
    auto& branch = CreateOnScreen<UIEvolutionItem>("UIEvolutionItem");
    auto expectFit = [](Text& text, const std::string& term) {
        if (!Language::HasTranslation(term)) return;
        text.SetText(Tr(term, "<size=36>100</size>"));
        EXPECT_FALSE(text.IsTruncated()) << Language::GetCurrent() << ": " << text.GetShownText();
    };
    for (auto* language : {"vi", "en"}) {
        Language::SetCurrent(language);
        for (auto& ability : Base::Ability) {
            std::string index = std::to_string(ability.Index);
            expectFit(*card.txtTitle, "Ability_Name/" + index);
            expectFit(*card.txtDescription, "Ability_Description/" + index);
            expectFit(*card.txtDescription, "Ultimate_Desc/" + index);
            for (auto* merged : Base::Ability.GetSupportSupremeAbilities(ability.Index))
                expectFit(*card.txtDescription, "Ultimate_Desc/" + index + "_" + std::to_string(merged->Index));
            for (std::string branchIndex : {"0/", "1/", "2/"}) {
                expectFit(*branch.txtTitle, "Evo_Title_" + branchIndex + index);
                expectFit(*branch.txtDescription, "Evo_Desc_" + branchIndex + index);
            }
        }
        for (AbilityUp improvement : GetEnumValues<AbilityUp>())
            expectFit(*card.txtDescription, "Ability_Level_Up/" + GetEnumName(improvement));
    }
}

// The cards stop the game time.
TEST_F(ChoiceTest, StarOfTheNextLevelBlinksWhileTheGamePauses) {
    const ScopedHold pause = Time::Pause();
    auto& star = CreateOnScreen<StarIconImage>("StarIconImage");
    const Box& filledStar = *star.iconStarActive->GetComponent<Box>();
    star.SetImageHint();
    for (const float opacity : {.2f, 1.f, .2f}) {
        for (int step = 0; step < Time::StepsPerSecond / 2; step++) StepWorld();
        EXPECT_NEAR(filledStar.Alpha, opacity, .06f);
    }
    star.SetImage(true);
    for (int step = 0; step < Time::StepsPerSecond / 2; step++) StepWorld();
    EXPECT_EQ(filledStar.Alpha, 1);
}
