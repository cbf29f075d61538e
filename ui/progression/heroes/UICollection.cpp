#include "ui/progression/heroes/UICollection.h"

#include <tuple>

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Motion.h"
#include "engine/screen/Scroll.h"
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/UISceneLoader.h"
#include "panels/dialogs/Tell.h"
#include "panels/dialogs/UIToast.h"
#include "panels/rewards/Pay.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"
#include "services/store/PurchaseService.h"
#include "ui/menu/UIFixMenu.h"
#include "ui/progression/UIHero.h"
#include "ui/shop/Till.h"

namespace {
// The chosen one, the others that the player has, the weakest first, then those that are easiest to get.
auto Place(const Collected& one) {
    ReceiveData cost = one.Cost.value_or(ReceiveData{});
    return std::tuple(!one.IsChosen, !one.IsOwned, one.Rank, one.Cost.has_value(), cost.Type, cost.Price.Type,
                      cost.Price.Value, cost.Day);
}
}  // namespace

void ShowPrice(Text& text, Image& icon, const CurrencyData& price) {
    text.SetText(MathExtension::Show(double(price.Value)));
    icon.SetPicture("Icon/" + NameOf(price.Type));
}

void UICollectionItem::Set(const Collected& what, bool isLookedAt) {
    id = what.Id;
    img->SetPicture(what.Picture);
    objSelect->SetActive(isLookedAt);
    objTick->SetActive(what.IsChosen);
    objLock->SetActive(!what.IsOwned);
    objNew->SetActive(what.IsNew);
    txtRank->Owner().SetActive(what.IsOwned && !what.HasStars);
    txtRank->SetTerm("Lv.{0}", {what.Rank});
    objStar->SetActive(what.HasStars);
    txtStar->SetText(std::to_string(what.Rank));
    imgFragment->Owner().SetActive(what.CopiesForStar > 0);
    txtFragment->SetText(Format("{0}/{1}", what.Copies, what.CopiesForStar));
    imgFragment->SetValue(float(what.Copies), float(what.CopiesForStar), false);
}

void UICollectionItem::OnClick() { Owner().FindInParents<UICollection>()->Select(id); }

void UICollection::OnWake() {
    RecordView::OnWake();
    Listen(On::PurchaseRewarded, &UICollection::OnPurchaseRewarded);
}

void UICollection::OnEnable() {
    active = -1;
    for (auto& one : All())
        if (active == -1 || one.IsChosen) active = one.Id;
    RecordView::OnEnable();
}

void UICollection::Select(int id) {
    active = id;
    if (Looked().IsNew) NoteSeen();
    Redraw();
}

void UICollection::OnChosen(int id) {
    if (IsActive() && id != -1) active = id;
}

Collected UICollection::Looked() const {
    auto all = All();
    return *std::ranges::find(all, active, &Collected::Id);
}

void UICollection::Redraw() {
    auto all = All();
    std::ranges::stable_sort(all, {}, Place);
    FillRows(*content, *prbItem, all,
             [this](UICollectionItem& card, const Collected& one) { card.Set(one, one.Id == active); });
    ShowDetails();

    Collected one = Looked();
    ReceiveData cost = one.Cost.value_or(ReceiveData{});
    Object* next = NextButton(one);
    for (auto& button : buttons->Children()) button->SetActive(button.get() == next);
    ShowPrice(*txtBuy, *imgBuy, cost.Price);
    if (next == btnPurchase) txtPurchase->SetText(PurchaseService::GetPrice(cost.Product));
    txtDaily->SetTerm("From/Daily", {Value(cost.Day)});
}

Object* UICollection::NextButton(const Collected& one) {
    if (one.IsChosen) return NextUpgrade();
    if (one.IsOwned) return btnSelect;
    if (!one.Cost) return nullptr;
    if (one.Cost->Type == ReceiveType::Buy) return btnBuy;
    if (one.Cost->Type == ReceiveType::Purchase) return btnPurchase;
    return one.Cost->Type == ReceiveType::Daily ? btnDaily : &btnShop->Owner();
}

void UICollection::ShowReady(Object& button, Object& dot, bool isReady) {
    Template::ApplyStyle(button, isReady ? "ready" : "unready");
    dot.SetActive(isReady);
}

void UICollection::ShowSkill(const std::string& name, const std::string& description, const std::string& picture) {
    txtNameSkill->SetText(Tr(name));
    txtDescSkill->SetText(Tr(description));
    imgSkill->SetPicture(picture);
}

void UICollection::Choose() {
    uint64_t power = Save::Hero.Power;
    Take();
    Finish(power);
    Panel<UIHero>().Cheer();
}

void UICollection::Buy() {
    if (!Pay(Looked().Cost->Price)) return;
    int power = Save::Hero.Power;
    Own();
    Finish(power);
    Celebrate("UICommon/eff_congrat");
}

void UICollection::Purchase() { Till::Pay(Looked().Cost->Product); }

void UICollection::OnPurchaseRewarded(const std::string& product) {
    if (!IsActive() || Looked().Cost.value_or(ReceiveData{}).Product != product) return;
    Purchased();
    content->FindInParents<Scroll>()->ScrollTo(0);  // he stands there now
    Celebrate("UICommon/eff_congrat");
}

void UICollection::Daily() { UISceneLoader::S().LoadUI("UIDaily"); }
void UICollection::Shop() { Panel<UIFixMenu>().ChangeStatus(TabViewStatus::Shop); }
void UICollection::Max() { Tell("Maximum upgrade"); }

void UICollection::Strengthened(uint64_t powerBefore) {
    Finish(powerBefore);
    Celebrate("UICommon/equipment_upgrade");
    Pulse(txtLevel->Owner(), .5f);
}

void UICollection::Celebrate(const std::string& sound) {
    Sound::Play(sound);
    effUpgrade->Play();
    Panel<UIHero>().Cheer();
}

void UICollection::Finish(uint64_t powerBefore) {
    Save::Hero.Calculator();
    Save::Hero.Save();
    Panel<UIToast>().PowerSince(powerBefore);
}

COMPONENT(UICollectionItem)
COMPONENT(UICollection)
