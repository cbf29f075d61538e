// The page with all heroes of the game. The base class UICollection lists the heroes that GetEntries() returns. When
// the player taps a hero, it calls ShowDetails(). Other files contain the stars (StarsOfHeroes.cpp), the upgrades
// (UpgradingHeroes.cpp), and where to get a hero (SourcesOfHeroes.cpp).
//
// In the names of records, a hero that the player owns is a "skin". Screen files call this page `UISkin`.
#include "ui/progression/heroes/UISkin.h"

#include "content/battle/Hero.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "ui/progression/UIHero.h"

namespace {
constexpr int HeroWithoutSkill = 0;  // the hero that all players start with; the page shows no skill for this one

bool IsSelectedForBattle(int heroId) { return heroId == Save::Hero.SelectedHero(); }

// Each level adds the same share of the base value.
float GetStatAtLevel(float baseValue, float growthPerLevel, int level) {
    return baseValue * (1 + float(level) * growthPerLevel);
}

void AddProgress(CollectionEntry& entry, const SkinSave& ownedHero) {
    entry.IsOwned = true;
    entry.IsNew = ownedHero.IsNew;
    entry.HasStars = true;
    entry.StarCount = ownedHero.Star;
    entry.Copies = ownedHero.UnusedCopies();
    entry.CopiesForStar = ownedHero.GetCopiesForNextStar();
}

CollectionEntry CreateEntry(const HeroEntity& hero) {
    CollectionEntry entry{.Id = hero.Id,
                          .Picture = "Skin/" + std::to_string(hero.Id),
                          .UnlockMethod = hero.Cost,
                          .IsChosen = IsSelectedForBattle(hero.Id)};
    if (const SkinSave* ownedHero = Save::Skin.FindHero(hero.Id)) AddProgress(entry, *ownedHero);
    return entry;
}
}  // namespace

void HeroPage::OnWake() {
    UICollection::OnWake();
    Listen(On::SetSkin, &HeroPage::OnSelectedForBattle);
}

std::vector<CollectionEntry> HeroPage::GetEntries() const {
    std::vector<CollectionEntry> entries;
    for (const HeroEntity& hero : Base::Hero) entries.push_back(CreateEntry(hero));
    return entries;
}

void HeroPage::ShowDetails() {
    const SkinSave* ownedHero = Save::Skin.FindHero(displayedId);
    const SkinSave progress = ownedHero ? *ownedHero : SkinSave{};
    GetPanel<UIHero>().ShowHero(displayedId);
    txtName->SetText(Tr("Hero_Name/" + std::to_string(displayedId)));
    ShowSkillOfHero();
    ShowWhereToGetHero();
    ShowLevel(progress.Level);
    ShowStars(progress.Star);
    ShowCopies(progress);
}

void HeroPage::ShowSkillOfHero() {
    const bool hasSkill = displayedId != HeroWithoutSkill;
    const std::string id = std::to_string(displayedId);
    objSkill->SetActive(hasSkill);
    if (hasSkill) ShowSkill("Skill_Name/" + id, "Skill_Desc/" + id, "Skill/" + id);
}

void HeroPage::ShowLevel(int level) {
    const HeroEntity& hero = Base::Hero[displayedId];
    txtLevel->SetTerm("Lv.{0}", {level});
    txtLevel->Owner().SetActive(level > 0);
    txtHp->SetText(MathExtension::Show(GetStatAtLevel(float(hero.Hp), hero.PerHp, level)));
    txtDmg->SetText(MathExtension::Show(GetStatAtLevel(hero.Dmg, hero.PerDmg, level)));
}

// Shows how many copies the player has for the next star. This is visible together with the button that buys the star,
// so only for the hero that is selected for battle.
void HeroPage::ShowCopies(const SkinSave& progress) {
    const int copies = progress.UnusedCopies();
    const int copiesForNextStar = progress.GetCopiesForNextStar();
    const bool isStarNextUpgrade = progress.NeedsStarForNextLevel() && !progress.IsMaxLevel();
    CopiesPanel().SetActive(IsSelectedForBattle(displayedId) && isStarNextUpgrade);
    CopiesBar().SetValue(float(copies), float(copiesForNextStar));
    CopiesText().SetText(Format("{0}/{1}", copies, copiesForNextStar));
}

SkinSave& HeroPage::GetDisplayedHeroSave() const { return Save::Skin.Heroes().at(displayedId); }

void HeroPage::SelectDisplayedEntryForBattle() { Save::Hero.SelectHero(displayedId); }

void HeroPage::UnlockDisplayedEntry() {
    Save::Skin.AddHero(displayedId);
    Save::MarkRecordsChanged();
    SelectDisplayedEntryForBattle();
}

void HeroPage::MarkDisplayedEntryAsSeen() {
    Save::Skin.FindHero(displayedId)->MarkAsSeen();
    Save::MarkRecordsChanged();
}

COMPONENT(UISkin, UICollection);
