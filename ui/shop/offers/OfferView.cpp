#include "ui/shop/offers/OfferView.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/store/Sale.h"
#include "services/store/PurchaseService.h"
#include "ui/events/spec/EventTimeWindow.h"
#include "ui/events/spec/RewardTrack.h"

namespace {
void SetOptionalText(Text* text, const std::string& value) {
    if (text) text->SetText(value);
}
}  // namespace

void OfferView::ShowOffer(OfferType offer) {
    type = offer;
    const OfferEntity& row = GetOfferData();
    Template::ApplyStyle(*back, "offer" + GetEnumName(type));
    txtName->SetTerm("Offer/" + GetEnumName(type));
    ShowHeroOrPet();
    ShowRewards();
    txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(row.Product));
    SetOptionalText(txtCost, PurchaseService::FormatPriceBeforeDiscount(row.Product, row.Sale));
    SetOptionalText(txtSale, Format("-{0}%", row.Sale));
    if (!showsFactor) showsFactor = isPack || MathExtension::RandomBool();
    SetOptionalText(txtXValue, Format(*showsFactor ? "X{0}" : "{0}00%", row.XValue));
    if (txtLimit) txtLimit->SetTerm("Buy limit", {Save::Offer.Dictionary.at(type).Buy, row.Limit});
    ShowRemainingTime();
}

void OfferView::ShowHeroOrPet() {
    auto heroOrPet = std::ranges::find_if(GetOfferData().Reward, IsHeroOrPet);
    bool isShown = figure && heroOrPet != GetOfferData().Reward.end();
    if (isShown)
        figure->puppet = Figure::Find(GetEnumName(heroOrPet->Type) + "/" + std::to_string(heroOrPet->GetIdOrAmount()));
    if (figure) figure->Owner().SetActive(isShown);
    imgArt->SetPicture("Offer/" + GetEnumName(type));
    imgArt->Owner().SetActive(!isShown);
}

void OfferView::ShowRewards() {
    UIRewardItem::ReplaceIcons(GetOfferData().Reward, *lootContent);
    if (!Premium) return;
    Premium->SetParent(*lootContent);
    Premium->SetActive(type == OfferType::BattlePass);
}

// Updates the remaining time. The offer for the pass ends together with the pass.
void OfferView::ShowRemainingTime() {
    if (!objTime) return;
    const OfferSave& offer = Save::Offer.Dictionary.at(type);
    bool isPass = type == OfferType::BattlePass;
    TimeSpan timeLeft = isPass ? EventTimeWindow::Create(GameEvent::BattlePass).GetTimeLeft() : offer.GetTimeLeft();
    objTime->SetActive(isPass || !(offer.Forever || FindPairedOffer(type)));
    txtTime->SetText(Tr("Ends in") + " " + MathExtension::Show(timeLeft));
}

COMPONENT(OfferView)
