/*
 * Shows the artifacts as cards and raises one that chance picks. OnClickRoll() checks that no roll
 * is running and that both prices can be met, then Save::Artifact settles the result, and the
 * routine Roll() merely plays it out. Refresh() rereads levels and prices from the save records
 * when the panel opens and after the light has stopped. A tap on a card reaches Describe() through
 * the panel above it.
 */
#include "ui/progression/UIArtifact.h"

#include "content/progression/Artifact.h"
#include "engine/device/Language.h"
#include "engine/screen/Fill.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/EquipmentPictures.h"
#include "panels/Tell.h"
#include "save/player/Artifact.h"
#include "save/player/Hero.h"
#include "save/player/User.h"

void ArtifactItem::Set(int artifact) {
    id = artifact;
    // Level 0 means that the player does not have the artifact yet.
    int level = Save::Artifact.LevelOf(id);
    frame->Set(EquipmentPictures::Frame(Base::Artifact[id].Rarity));
    icon->Set("IconArtifact/" + Base::Artifact[id].ArtifactName);
    icon->Owner().SetActive(level > 0);
    questionMark->SetActive(level == 0);
    txtLevel->Set(level > 0 ? Format("Lv.{0}", level) : "");
}

void ArtifactItem::OnClick() { Owner().GetAbove<UIArtifact>()->Describe(id); }

void UIArtifact::Show() {
    txtName->Set("");
    txtInfo->Set(Tr("Not_Unlock_Artifact"));
    Refresh();
    UIBackableView::Show();
}

void UIArtifact::Refresh() {
    Fill(*cards, *artifactItemPrb, Base::Artifact,
         [](ArtifactItem& card, const ArtifactEntity& row) { card.Set(row.Id); });
    txtDesRoll->Set(Tr("ArtifactRoll", Save::Artifact.UntilEpic()));
    txtCost->Set(MathExtension::Show(double(Save::Artifact.CoinPrice().Value)));
    txtRune->Set(MathExtension::Show(double(Save::User.Currency[CurrencyType::Rune])) + "/" +
                 MathExtension::Show(double(Save::Artifact.RunePrice().Value)));
}

void UIArtifact::Describe(int artifact) {
    auto& row = Base::Artifact[artifact];
    int level = Save::Artifact.LevelOf(artifact);
    if (level == 0) return Tell("Not_Unlock_Artifact");
    std::string term = "Artifact/" + NameOf(row.BuffType);
    txtName->Set(Tr(term + "Name"));
    // The strength is a fraction, so 0.2 is displayed as 20%.
    txtInfo->Set(Format("{0}: {1:0}%", Tr(term), row.StrengthAt(level) * 100));
}

void UIArtifact::OnClickRoll() {
    // The back button doubles as a lock: Roll() hides it first and shows it again at the end.
    if (!btnBack->IsOn()) return Tell("Waiting a moment");
    if (!Save::User.HasCurrency(Save::Artifact.CoinPrice())) return Tell("You don't have enough coin");
    if (!Save::User.HasCurrency(Save::Artifact.RunePrice())) return Tell("You don't have enough resources");
    int chosen = Save::Artifact.Roll();
    if (chosen == -1) return Tell("Everything is at its best");
    Run(Roll(chosen));
}

// A light runs over the cards, slows down, and stays on the chosen one. It is the player's already.
Routine UIArtifact::Roll(int chosen) {
    btnBack->SetActive(false);
    auto all = cards->AllBelow<ArtifactItem>();
    for (int i = 0; i < 22; i++) {
        ArtifactItem* lit = MathExtension::Random(all);
        lit->Pick(true);
        Sound::Play("UICommon/reward_item");
        // The 22 flashes take about 2.15 seconds: 15 of 0.05 and then 7 of 0.2.
        co_await Seconds(i < 15 ? .05f : .2f);
        lit->Pick(false);
    }
    // The cards keep the old level until here, so the result is not revealed early.
    Refresh();
    Describe(chosen);
    Sound::Play("UICommon/equipment_upgrade");
    for (int i = 0; i < 5; i++) {
        // The artifact ID serves as an index, so the cards must be in the order of the IDs,
        // starting with 0.
        all[chosen]->Pick(true);
        co_await Seconds(.15);
        all[chosen]->Pick(false);
        co_await Seconds(.1);
    }
    btnBack->SetActive(true);
    On::EndRollArtifact.Post(chosen);
}

bool UIArtifact::AndroidBackClick() { return btnBack->IsOn() && UIBackableView::AndroidBackClick(); }

COMPONENT(ArtifactItem)
COMPONENT(UIArtifact, UIBackableView)
