// The page with the player's heroes. The base class UICollection lists the heroes that GetEntries() returns. When the
// player taps a hero, it calls ShowDetails(). The rest of the page is in StarsOfHeroes.cpp, UpgradingHeroes.cpp and
// SourcesOfHeroes.cpp.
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
constexpr int FirstHero = 0;  // all players start with this hero

bool IsSelectedForBattle(int heroId) { return heroId == Save::Hero.Skin; }

void AddProgress(CollectionEntry& entry, const SkinSave& ownedHero) {
    entry.IsOwned = true;
    entry.IsNew = ownedHero.IsNew;
    entry.HasStars = true;
    entry.StarCount = ownedHero.Star;
    entry.Copies = ownedHero.Current;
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
    GetPanel<UIHero>().SetHero(displayedId);
    txtName->SetText(Tr("Hero_Name/" + std::to_string(displayedId)));
    ShowSkillOfHero();
    ShowWhereToGetHero();
    ShowLevel(progress.Level);
    ShowStars(progress.Star);
    ShowCopies(progress);
}

void UISkin::ShowSkillOfHero() {
    const bool hasSkill = displayedId != FirstHero;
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

void UISkin::ShowCopies(const SkinSave& progress) {
    const int copies = progress.Current;
    const int copiesForNextStar = progress.GetCopiesForNextStar();
    fragmentProgressGO->SetActive(IsSelectedForBattle(displayedId) && progress.NeedsStarForNextLevel() &&
                                  !progress.IsMaxLevel());
    uiSliderProgressFragment->SetValue(float(copies), float(copiesForNextStar));
    txtFragment->SetText(Format("{0}/{1}", copies, copiesForNextStar));
}

SkinSave& UISkin::GetDisplayedHeroSave() const { return Save::Skin.Dictionary.at(displayedId); }

void UISkin::SelectDisplayedEntryForBattle() { Save::Hero.SetSkin(displayedId); }

void UISkin::UnlockDisplayedEntry() {
    Save::Skin.Open(displayedId, true);
    Save::MarkRecordsChanged();
    SelectDisplayedEntryForBattle();
}

void UISkin::MarkDisplayedEntryAsSeen() {
    Save::Skin.FindHero(displayedId)->Old();
    Save::MarkRecordsChanged();
}

COMPONENT(UISkin, UICollection);
