#include "ui/progression/heroes/UISkin.h"

#include "content/battle/Hero.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Motion.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "save/MissionManager.h"
#include "save/RemoteConfig.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "save/quests/Quest.h"
#include "ui/events/hub/EventModeItem.h"
#include "ui/menu/Destination.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIHero.h"

namespace {
constexpr int FirstHero = 0;  // all players start with this hero

bool HasHeroInPass(const EventSpec& event, int heroId) {
    if (!event.Track) return false;
    const LootData heroReward(LootType::Hero, heroId);
    for (int step = 0; step < event.Track->GetStepCount(); step++) {
        const std::vector<LootData>& premiumRewards = event.Track->GetStep(step).Premium;
        if (Contains(premiumRewards, heroReward)) return true;
    }
    return false;
}

bool IsOnBanner(int heroId) { return heroId == Save::RemoteConfig.HeroBannerS(); }

// Returns the event whose pass contains the hero. Returns nullopt if there is none, or if the hero is featured on the
// shop's banner.
std::optional<EventModeItem> FindPassEvent(int heroId) {
    if (IsOnBanner(heroId)) return std::nullopt;
    for (auto& [event, spec] : EventSpec::GetAll())
        if (HasHeroInPass(spec, heroId)) return EventModeItem::Create(EventModeID(event));
    return std::nullopt;
}

void OpenBattleTab() { GetPanel<UIFixMenu>().OpenTab(TabViewStatus::Battle); }

// Opens the pass of an event, or explains why the player cannot get the pass now.
void OpenPass(const EventModeItem& event) {
    const EventTimeWindow& eventTimes = event.GetSpec().Window;
    const bool isPassForSale = eventTimes.IsShopOpen();
    if (!event.IsUnlock) {
        GetPanel<UIToast>().ShowRefusal(event.GetUnlockRequirementText());
    } else if (!isPassForSale) {
        GetPanel<UIToast>().ShowRefusal(eventTimes.GetNextEventStartMessage());
    } else {
        OpenBattleTab();
        OpenPanel(event.GetSpec().PassPanelPath);
    }
}

// Whether the player can get the hero only from chests. Returns false if the hero is in a pass or on the shop's banner.
bool IsOnlyInChest(const HeroEntity& hero) {
    const bool isInShop = hero.Cost && hero.Cost->Type == ReceiveType::Shop;
    return isInShop && !IsOnBanner(hero.Id) && !FindPassEvent(hero.Id);
}

// Returns a text that says where to get the hero: on the shop's banner if its date is known, and in a chest otherwise.
std::string GetSourceText(int heroId) {
    const std::optional<DateTime> bannerStart = Save::RemoteConfig.FindHeroBannerStart(heroId);
    if (!bannerStart) return Tr("Hero/In_Chest");
    const std::string month = Tr("Month/" + std::to_string(bannerStart->Month()));
    return Tr("Hero/Comes_On", bannerStart->Day(), month);
}

// Shows how many copies of the hero are missing for the next star, and where the next copy comes from.
void ShowMissingCopies(const SkinSave& ownedHero) {
    constexpr float readingTime = 4;  // seconds
    const std::string name = Tr("Hero_Name/" + std::to_string(ownedHero.Id));
    const int missingCopies = ownedHero.GetCopiesForNextStar() - ownedHero.Current;
    const std::optional<int> questCount = Save::Quest.CountQuestsUntilReward({LootType::Hero, ownedHero.Id});
    const std::string text =
        questCount ? Tr("Copies/Quests", name, missingCopies, *questCount) : Tr("Copies/Chest", name, missingCopies);
    GetPanel<UIToast>().ShowRefusal(text, readingTime);
}

const char* GetStarPicture(bool isReached) { return isReached ? "Star/on" : "Star/empty"; }

std::string FormatStarBonus(const StarData& star) {
    const bool isCount = star.Type == StarType::LevelMainSkill || star.Type == StarType::StartLevel;
    const float percentageFactor = isCount ? 1 : 100;
    return FormatNumber(star.Value * percentageFactor, "#.##");
}

std::string GetBonusText(const StarData& star) {
    return Tr("Star_Desc/" + GetEnumName(star.Type), FormatStarBonus(star));
}

void ShowStarBonus(const StarData& star) { GetPanel<UIToast>().Show(GetBonusText(star)); }

// A star of a hero with its bonus.
struct HeroStar {
    StarData Bonus;
    bool IsReached = false;
};

std::vector<HeroStar> GetStars(const HeroEntity& hero, int reachedStarCount) {
    std::vector<HeroStar> stars;
    for (const StarData& bonus : hero.Stars) {
        const bool isReached = int(stars.size()) < reachedStarCount;
        stars.push_back({bonus, isReached});
    }
    return stars;
}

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

void CountUpgradeInMissionsAndStatistics() {
    MissionManager::ReportHeroUpgraded();
    Save::MarkRecordsChanged();
    Save::General.UpHero();
}

void AddStar(SkinSave& hero) { hero.Upgrade(); }
}  // namespace

void UIStarItem::Set(const StarData& star, bool isReached) {
    imgIcon->SetPicture(GetStarPicture(isReached));
    txtStat->SetText(GetBonusText(star));
}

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

void UISkin::ShowWhereToGetHero() {
    const bool isOwned = Save::Skin.FindHero(displayedId) != nullptr;
    btnComingSoon->Owner().SetActive(!isOwned && IsOnlyInChest(Base::Hero[displayedId]));
    btnComingSoon->SetText(GetSourceText(displayedId));
    btnShop->SetTerm(FindPassEvent(displayedId) ? "To the pass" : "To the shop");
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

void UISkin::ShowStars(int reachedStarCount) {
    const std::vector<HeroStar> stars = GetStars(Base::Hero[displayedId], reachedStarCount);
    FillRows(*starContent, *starPrb, stars,
             [](UIStarItem& row, const HeroStar& star) { row.Set(star.Bonus, star.IsReached); });
    FillRows(*uiUpgradeHeroStar, *starPrefab, stars,
             [](Image& icon, const HeroStar& star) { icon.SetPicture(GetStarPicture(star.IsReached)); });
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

Object* UISkin::GetUpgradeButton() const {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return btnMax;
    Object *starButton = btnUpgrade, *levelButton = btnUpgradeCoin;
    return hero.NeedsStarForNextLevel() ? starButton : levelButton;
}

void UISkin::UpdateUpgradePrice() {
    const SkinSave& hero = GetDisplayedHeroSave();
    if (hero.IsMaxLevel()) return;
    if (hero.NeedsStarForNextLevel()) ShowStarPrice(hero);
    else ShowLevelPrice(hero);
}

void UISkin::ShowStarPrice(const SkinSave& heroSave) {
    ShowPrice(*txtUpgrade, *imgUpgrade, heroSave.GetStarUpgradePrice());
    SetButtonReady(*btnUpgrade, *objNoti, heroSave.CanUpgradeStar());
}

void UISkin::ShowLevelPrice(const SkinSave& heroSave) {
    const CurrencyData price = heroSave.GetLevelUpPrice();
    txtUpgradeCurrency->SetText(MathExtension::Show(double(price.Value)));
    SetButtonReady(*btnUpgradeCoin, *objNotiUpgradeCoin, Save::User.HasCurrency(price));
}

void UISkin::Shop() {
    const std::optional<EventModeItem> passEvent = FindPassEvent(displayedId);
    if (passEvent) OpenPass(*passEvent);
    else OpenMenuScreen(IsOnBanner(displayedId) ? MenuScreen::Banner : MenuScreen::Chests);
}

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

void UISkin::UpgradeByCoin() {
    constexpr const char* starNeededTextKey = "You need upgrade star to update new level";
    SkinSave& hero = GetDisplayedHeroSave();
    const uint64_t previousPower = Save::Hero.Power;
    const bool isPaid = Pay(hero.GetLevelUpPrice());
    if (!isPaid) return;
    hero.UpgradeLevel();
    CountUpgradeInMissionsAndStatistics();
    SaveGameAndPlayUpgradeEffects(previousPower);
    Pulse(txtHp->Owner());
    Pulse(txtDmg->Owner());
    if (hero.NeedsStarForNextLevel()) ShowToast(starNeededTextKey);
}

void UISkin::Upgrade() {
    const SkinSave& hero = GetDisplayedHeroSave();
    const bool hasEnoughCopies = hero.Current >= hero.GetCopiesForNextStar();
    if (hasEnoughCopies) BuyStar();
    else ShowMissingCopies(hero);
}

void UISkin::BuyStar() {
    SkinSave& hero = GetDisplayedHeroSave();
    const uint64_t previousPower = Save::Hero.Power;
    const bool isPaid = Pay(hero.GetStarUpgradePrice());
    if (!isPaid) return;
    AddStar(hero);
    CountUpgradeInMissionsAndStatistics();
    SaveGameAndPlayUpgradeEffects(previousPower);
    Sound::Play("Level Up");
    const int newStarIndex = hero.Star - 1;
    PulseStar(newStarIndex);
    ShowStarBonus(Base::Hero[displayedId].Stars[newStarIndex]);
    On::UpSkin.Post(displayedId);
}

void UISkin::PulseStar(int starIndex) {
    constexpr float iconGrowth = .8f, rowGrowth = .1f;  // fractions of the normal size
    constexpr float duration = .6f;                     // seconds
    Pulse(*uiUpgradeHeroStar->Children()[starIndex], iconGrowth, duration);
    Pulse(*starContent->Children()[starIndex], rowGrowth, duration);
}

COMPONENT(UIStarItem);
COMPONENT(UISkin, UICollection);
