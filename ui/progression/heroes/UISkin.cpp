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
constexpr int FirstHero = 0;

bool IsInPass(const EventSpec& event, int hero) {
    if (!event.Track) return false;
    for (int step = 0; step < event.Track->GetStepCount(); step++)
        if (std::ranges::count(event.Track->GetStep(step).Premium, LootData(LootType::Hero, hero))) return true;
    return false;
}

// Returns the event whose pass contains the hero. Returns nullopt if there is none, or if the hero is featured on the
// shop's banner.
std::optional<EventModeItem> FindPassEvent(int hero) {
    if (hero == Save::RemoteConfig.HeroBannerS()) return {};
    for (auto& [event, spec] : EventSpec::GetAll())
        if (IsInPass(spec, hero)) return EventModeItem::Create(EventModeID(event));
    return {};
}

// Whether the player can get the hero only from chests. Returns false if the hero is in a pass or on the shop's banner.
bool IsOnlyInChest(const HeroEntity& hero) {
    const bool isInShop = hero.Cost && hero.Cost->Type == ReceiveType::Shop;
    return isInShop && hero.Id != Save::RemoteConfig.HeroBannerS() && !FindPassEvent(hero.Id);
}

// Returns a text that says where to get the hero: on the shop's banner if its date is known, and in a chest otherwise.
std::string GetSourceText(int hero) {
    std::optional<DateTime> start = Save::RemoteConfig.FindHeroBannerStart(hero);
    if (!start) return Tr("Hero/In_Chest");
    return Tr("Hero/Comes_On", start->Day(), Tr("Month/" + std::to_string(start->Month())));
}

// Shows how many copies of the hero are missing for the next star, and where the next copy comes from.
void ShowMissingCopies(const SkinSave& hero) {
    constexpr float readingTime = 4;
    std::string name = Tr("Hero_Name/" + std::to_string(hero.Id));
    int missing = hero.GetCopiesForNextStar() - hero.Current;
    std::optional<int> quests = Save::Quest.CountQuestsUntilReward({LootType::Hero, hero.Id});
    std::string text = quests ? Tr("Copies/Quests", name, missing, *quests) : Tr("Copies/Chest", name, missing);
    GetPanel<UIToast>().Show(text, readingTime);
}
}  // namespace

void UIStarItem::Set(const StarData& star, bool isReached) {
    bool isCount = star.Type == StarType::LevelMainSkill || star.Type == StarType::StartLevel;
    imgIcon->SetPicture(isReached ? "Star/on" : "Star/empty");
    txtStat->SetText(Tr("Star_Desc/" + GetEnumName(star.Type), FormatNumber(star.Value * (isCount ? 1 : 100), "#.##")));
}

void UISkin::OnWake() {
    UICollection::OnWake();
    Listen(On::SetSkin, &UISkin::OnSelectedForBattle);
}

std::vector<CollectionEntry> UISkin::GetEntries() const {
    std::vector<CollectionEntry> heroes;
    for (auto& row : Base::Hero) {
        SkinSave* owned = Save::Skin.FindHero(row.Id);
        heroes.push_back({.Id = row.Id,
                          .Picture = "Skin/" + std::to_string(row.Id),
                          .Cost = row.Cost,
                          .IsOwned = bool(owned),
                          .IsNew = owned && owned->IsNew,
                          .IsChosen = row.Id == Save::Hero.Skin,
                          .Rank = owned ? owned->Star : 0,
                          .HasStars = bool(owned),
                          .Copies = owned ? owned->Current : 0,
                          .CopiesForStar = owned ? owned->GetCopiesForNextStar() : 0});
    }
    return heroes;
}

void UISkin::ShowDetails() {
    const HeroEntity& row = Base::Hero[viewedId];
    SkinSave* owned = Save::Skin.FindHero(viewedId);
    SkinSave hero = owned ? *owned : SkinSave{};
    std::string id = std::to_string(viewedId);
    GetPanel<UIHero>().SetHero(viewedId);
    txtName->SetText(Tr("Hero_Name/" + id));
    txtLevel->SetTerm("Lv.{0}", {hero.Level});
    txtLevel->Owner().SetActive(hero.Level > 0);
    btnComingSoon->Owner().SetActive(!owned && IsOnlyInChest(row));
    btnComingSoon->SetText(GetSourceText(viewedId));
    btnShop->SetTerm(FindPassEvent(viewedId) ? "To the pass" : "To the shop");
    txtHp->SetText(MathExtension::Show(row.Hp * (1 + float(hero.Level) * row.PerHp)));
    txtDmg->SetText(MathExtension::Show(row.Dmg * (1 + float(hero.Level) * row.PerDmg)));
    ShowSkill("Skill_Name/" + id, "Skill_Desc/" + id, "Skill/" + id);
    objSkill->SetActive(viewedId != FirstHero);  // every player starts with this hero

    int starRowIndex = 0;
    FillRows(*starContent, *starPrb, row.Stars, [&](UIStarItem& item, const StarData& star) {
        item.Set(star, starRowIndex < hero.Star);
        starRowIndex++;
    });
    int starIconIndex = 0;
    FillRows(*uiUpgradeHeroStar, *starPrefab, row.Stars, [&](Image& image, const StarData&) {
        image.SetPicture(starIconIndex < hero.Star ? "Star/on" : "Star/empty");
        starIconIndex++;
    });
    fragmentProgressGO->SetActive(viewedId == Save::Hero.Skin && hero.NeedsStarForNextLevel() && !hero.IsMaxLevel());
    uiSliderProgressFragment->SetValue(float(hero.Current), float(hero.GetCopiesForNextStar()));
    txtFragment->SetText(Format("{0}/{1}", hero.Current, hero.GetCopiesForNextStar()));
}

Object* UISkin::UpdateUpgradeButton() {
    SkinSave& hero = *Save::Skin.FindHero(viewedId);
    if (hero.IsMaxLevel()) return btnMax;
    if (hero.NeedsStarForNextLevel()) {
        ShowPrice(*txtUpgrade, *imgUpgrade, hero.GetStarUpgradePrice());
        SetButtonReady(*btnUpgrade, *objNoti, hero.CanUpgradeStar());
        return btnUpgrade;
    }
    txtUpgradeCurrency->SetText(MathExtension::Show(double(hero.GetLevelUpPrice().Value)));
    SetButtonReady(*btnUpgradeCoin, *objNotiUpgradeCoin, Save::User.HasCurrency(hero.GetLevelUpPrice()));
    return btnUpgradeCoin;
}

void UISkin::Shop() {
    std::optional<EventModeItem> event = FindPassEvent(viewedId);
    if (!event) {
        bool isOnBanner = viewedId == Save::RemoteConfig.HeroBannerS();
        return OpenDestination(isOnBanner ? Destination::Banner : Destination::Chests);
    }
    const EventTimeWindow& window = event->GetSpec().Window;
    if (!event->IsUnlock) return GetPanel<UIToast>().Show(event->GetUnlockRequirementText());
    if (!window.IsShopOpen()) return GetPanel<UIToast>().Show(window.GetNextStartText());
    GetPanel<UIFixMenu>().ChangeStatus(TabViewStatus::Battle);
    UISceneLoader::S().LoadUI(event->GetSpec().SeasonPath);
}

void UISkin::SelectViewedEntryForBattle() { Save::Hero.SetSkin(viewedId); }

void UISkin::UnlockViewedEntry() {
    Save::Skin.Open(viewedId, true);
    Save::MarkRecordsChanged();
    SelectViewedEntryForBattle();
}

void UISkin::MarkViewedEntryAsSeen() {
    Save::Skin.FindHero(viewedId)->Old();
    Save::MarkRecordsChanged();
}

void UISkin::UpgradeByCoin() {
    SkinSave& hero = *Save::Skin.FindHero(viewedId);
    uint64_t power = Save::Hero.Power;
    if (!Pay(hero.GetLevelUpPrice())) return;
    hero.UpgradeLevel();
    CountHeroUpgrade();
    SaveGameAndPlayUpgradeEffects(power);
    for (Text* improved : {txtHp, txtDmg}) Pulse(improved->Owner());
    if (hero.NeedsStarForNextLevel()) ShowToast("You need upgrade star to update new level");
}

void UISkin::Upgrade() {
    SkinSave& hero = *Save::Skin.FindHero(viewedId);
    if (hero.Current < hero.GetCopiesForNextStar()) return ShowMissingCopies(hero);
    CurrencyData price = hero.GetStarUpgradePrice();
    if (!CanPay(price)) return;
    uint64_t power = Save::Hero.Power;
    hero.Upgrade();
    Pay(price);
    CountHeroUpgrade();
    SaveGameAndPlayUpgradeEffects(power);
    Sound::Play("Level Up");
    size_t reached = size_t(hero.Star) - 1;
    Pulse(*uiUpgradeHeroStar->Children()[reached], .8f, .6f);
    Pulse(*starContent->Children()[reached], .1f, .6f);
    On::UpSkin.Post(viewedId);
}

void UISkin::CountHeroUpgrade() {
    MissionManager::ReportHeroUpgraded();
    Save::MarkRecordsChanged();
    Save::General.UpHero();
}

COMPONENT(UIStarItem)
COMPONENT(UISkin, UICollection)
