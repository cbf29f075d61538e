#include "ui/shop/UIChest.h"

#include "content/Constant.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/Rewards.h"
#include "panels/SceneRoot.h"
#include "panels/Tell.h"
#include "save/Tuning.h"
#include "save/player/Chests.h"
#include "save/player/General.h"
#include "save/player/User.h"
#include "ui/shop/Till.h"

namespace {
std::string Named(RarityEquipment rarity) {
    return TextMeshUtility::ChangeColor(Tr(NameOf(rarity)), Constant::RarityToHexColor.at(rarity));
}

// The rarities that a chest can hold, as "Common, Uncommon".
std::string Holds(ChestType type) {
    std::string all;
    for (RarityEquipment rarity : AllOf<RarityEquipment>())
        if (Base::Chest[type].Rarity[int(rarity)] > 0) all += (all.empty() ? "" : ", ") + Named(rarity);
    return all;
}

// The menu may be gone by now: an ad takes its time. What was watched for is given all the same.
void OpenFree(ChestType type) {
    Save::Chest.UseFree(type);
    EquipmentSave& piece = Save::Chest.Open(type);
    if (auto* screen = FindPanel<UIChest>()) screen->Show(type, piece);
}
}  // namespace

// ---- the opening -------------------------------------------------------------------------------------------

void UIChest::Show(ChestType shown, const EquipmentSave& piece) {
    type = shown;
    rarity = piece.Rarity;
    equipment->Set(piece);
    txtName->Set(Tr("Equipment_Name/" + std::to_string(piece.Index)));
    txtRarity->Set(Named(rarity));
    for (Object* later : {objContinue, objContent, objDesc, burst}) later->SetActive(false);
    objOpen->SetActive(true);
    UIBackableView::Show();
    sg->SetSkin(Constant::ChestToSkin.at(type));
    sg->Play("Idle", true);
}

void UIChest::Open() {
    objOpen->SetActive(false);
    Run(Play());
}

Routine UIChest::Play() {
    Sound::Play("Open-Chest");
    auto opening = sg->Play("Open");
    co_await opening.Until("text_Card");
    burst->SetActive(true);
    objContent->SetActive(true);
    sg->SetSkin(Constant::ChestToSkin.at(type) + "Open");
    co_await opening;
    Sound::Play(rarity < RarityEquipment::Rare    ? "SFX/Mở ra đồ xanh lá"
                : rarity == RarityEquipment::Rare ? "SFX/Mở ra đồ xanh dương"
                                                  : "SFX/Mở ra đồ tím");
    objDesc->SetActive(true);
    objContinue->SetActive(true);
    On::OpenChestAnimate.Post(type);
}

bool UIChest::AndroidBackClick() { return objContinue->IsOn() && UIBackableView::AndroidBackClick(); }

// ---- in the shop -------------------------------------------------------------------------------------------

Routine UIChestItem::Refresh() {
    for (;;) {
        UpdateStatus();
        co_await Seconds(1);
    }
}

void UIChestItem::UpdateStatus() {
    uint64_t keys = Save::User.Currency[Key()];
    objKey->SetActive(keys > 0);
    objGem->SetActive(keys == 0);
    txtKey->Set(Format("{0}/1", keys));
    txtGem->Set(std::to_string(Base::Chest[type].Cost));
    txtDesc->Set(Holds(type));
    txtBonus->Owner().SetActive(Constant::ChestSpecial.contains(type));
    txtBonus->Set(Tr("Chest Special Contain", Named(RarityEquipment::Epic), Save::Chest.UntilSpecial(type)));

    int left = Save::Chest.FreeLeft(type);
    objFree->Get<Box>()->Grey = left == 0;
    txtAds->Set(left > 0 ? Format("{0}/{1}", left, ChestsSave::FreeADay(type))
                         : MathExtension::Show(Save::Chest.Get(type).LastOpenTime - UnbiasedTime::UtcNow()));
}

void UIChestItem::OnClick() {
    CurrencyData price{Key(), 1};
    if (!Save::User.HasCurrency(price)) price = {CurrencyType::Diamond, uint64_t(Base::Chest[type].Cost)};
    if (!Save::User.HasCurrency(price)) return Tell("You don't have enough diamond");
    Save::User.SubtractCurrency(price);
    Save::General.Spend(NameOf(price.Type), price.Value);
    Panel<UIChest>().Show(type, Save::Chest.Open(type));
    UpdateStatus();
}

void UIChestItem::OnAdClick() {
    if (Save::Chest.FreeLeft(type) == 0) return Tell("No_Free_Chest");
    Rewards::WatchFor([type = type] { OpenFree(type); }, type == ChestType::Silver ? "R_SilverChest" : "R_RoyalChest");
}

Routine UIHeroChestItem::Refresh() {
    for (;;) {
        UpdateText();
        co_await Seconds(1);
    }
}

void UIHeroChestItem::UpdateText() {
    TimeSpan left = Save::HeroChest.CheckReset() - UnbiasedTime::UtcNow();
    timerOfferTMP->Set(Tr("Ends in") + " " + MathExtension::Show(left));
    hintOfferTMP->Set(Tr("Chest Special Contain", Named(RarityEquipment::Epic), Save::HeroChest.UntilEpic()));
    openGem1XTMP->Set(std::to_string(Base::HeroChest[0].Cost1Time));
    openGem10XTMP->Set(std::to_string(Base::HeroChest[0].Cost10Time));
}

void UIHeroChestItem::Open(int times) {
    auto price = uint64_t(times == 1 ? Base::HeroChest[0].Cost1Time : Base::HeroChest[0].Cost10Time);
    if (!Save::User.HasCurrency(CurrencyType::Diamond, price)) return Tell("You don't have enough diamond");
    Save::User.SubtractCurrency(CurrencyType::Diamond, price);
    Save::General.Spend("Diamond", price);
    Till::Celebrate(Save::HeroChest.Open(times));
    UpdateText();
}

COMPONENT(UIHeroChestItem)
COMPONENT(UIChest, UIBackableView)
COMPONENT(UIChestItem)
