#include "ui/shop/offers/OfferView.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/Sale.h"
#include "services/store/PurchaseService.h"
#include "ui/events/spec/EventWindow.h"
#include "ui/events/spec/RewardTrack.h"

namespace {
void SetOptionalText(Text* text, const std::string& value) {
    if (text) text->SetText(value);
}
}  // namespace

void OfferView::Set(OfferType offer) {
    type = offer;
    const OfferEntity& row = GetRow();
    Template::ApplyStyle(*back, "offer" + NameOf(type));
    txtName->SetTerm("Offer/" + NameOf(type));
    ShowFigure();
    ShowRewards();
    txtPrice->SetText(PurchaseService::GetPrice(row.Product));
    SetOptionalText(txtCost, PurchaseService::GetPrice(row.Product, row.Sale));
    SetOptionalText(txtSale, Format("-{0}%", row.Sale));
    if (!showsFactor) showsFactor = isPack || MathExtension::RandomBool();
    SetOptionalText(txtXValue, Format(*showsFactor ? "X{0}" : "{0}00%", row.XValue));
    if (txtLimit) txtLimit->SetTerm("Buy limit", {Save::Offer.Dictionary.at(type).Buy, row.Limit});
    ShowTime();
}

void OfferView::ShowFigure() {
    auto heroOrPet = std::ranges::find_if(GetRow().Reward, IsHeroOrPet);
    bool isShown = figure && heroOrPet != GetRow().Reward.end();
    if (isShown) figure->puppet = Figure::Find(NameOf(heroOrPet->Type) + "/" + std::to_string(heroOrPet->Number()));
    if (figure) figure->Owner().SetActive(isShown);
    imgArt->SetPicture("Offer/" + NameOf(type));
    imgArt->Owner().SetActive(!isShown);
}

void OfferView::ShowRewards() {
    UIRewardItem::ShowAll(GetRow().Reward, *lootContent);
    if (!Premium) return;
    Premium->SetParent(*lootContent);
    Premium->SetActive(type == OfferType::BattlePass);
}

// Updates the remaining time. The offer for the pass ends together with the pass.
void OfferView::ShowTime() {
    if (!objTime) return;
    const OfferSave& offer = Save::Offer.Dictionary.at(type);
    bool isPass = type == OfferType::BattlePass;
    TimeSpan timeLeft = isPass ? EventWindow::Create(GameEvent::BattlePass).GetTimeLeft() : offer.GetTimeLeft();
    objTime->SetActive(isPass || !(offer.Forever || FindPartnerPack(type)));
    txtTime->SetText(Tr("Ends in") + " " + MathExtension::Show(timeLeft));
}

COMPONENT(OfferView)
