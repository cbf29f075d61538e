// The page with the player's heroes. The base class UICollection lists the heroes that GetEntries() returns. When the
// player taps a hero, it calls ShowDetails(). The rest of the page is in StarsOfHeroes.cpp, UpgradingHeroes.cpp and
// SourcesOfHeroes.cpp. In the names of classes and records, a hero is a "skin".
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

void UISkin::OnWake() {
    UICollection::OnWake();
    Listen(On::SetSkin, &UISkin::OnSelectedForBattle);
}

std::vector<CollectionEntry> UISkin::GetEntries() const {
    std::vector<CollectionEntry> entries;
    for (const HeroEntity& hero : Base::Hero) entries.push_back(CreateEntry(hero));
    return entries;
}

void UISkin::ShowDetails() {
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

void UISkin::ShowSkillOfHero() {
    const bool hasSkill = displayedId != HeroWithoutSkill;
    const std::string id = std::to_string(displayedId);
    objSkill->SetActive(hasSkill);
    if (hasSkill) ShowSkill("Skill_Name/" + id, "Skill_Desc/" + id, "Skill/" + id);
}

void UISkin::ShowLevel(int level) {
    const HeroEntity& hero = Base::Hero[displayedId];
    const float healthFactor = 1 + float(level) * hero.PerHp;
    const float damageFactor = 1 + float(level) * hero.PerDmg;
    txtLevel->SetTerm("Lv.{0}", {level});
    txtLevel->Owner().SetActive(level > 0);
    txtHp->SetText(MathExtension::Show(hero.Hp * healthFactor));
    txtDmg->SetText(MathExtension::Show(hero.Dmg * damageFactor));
}

// Shows how many copies the player has for the next star. This is visible together with the button that buys the star,
// so only for the hero that is selected for battle.
void UISkin::ShowCopies(const SkinSave& progress) {
    const int copies = progress.UnusedCopies();
    const int copiesForNextStar = progress.GetCopiesForNextStar();
    const bool isStarNextUpgrade = progress.NeedsStarForNextLevel() && !progress.IsMaxLevel();
    fragmentProgressGO->SetActive(IsSelectedForBattle(displayedId) && isStarNextUpgrade);
    uiSliderProgressFragment->SetValue(float(copies), float(copiesForNextStar));
    txtFragment->SetText(Format("{0}/{1}", copies, copiesForNextStar));
}

SkinSave& UISkin::GetDisplayedHeroSave() const { return Save::Skin.Heroes().at(displayedId); }

void UISkin::SelectDisplayedEntryForBattle() { Save::Hero.SelectHero(displayedId); }

void UISkin::UnlockDisplayedEntry() {
    Save::Skin.AddHero(displayedId);
    Save::MarkRecordsChanged();
    SelectDisplayedEntryForBattle();
}

void UISkin::MarkDisplayedEntryAsSeen() {
    Save::Skin.FindHero(displayedId)->MarkAsSeen();
    Save::MarkRecordsChanged();
}

COMPONENT(UISkin, UICollection);
