#include "ui/progression/artifacts/ArtifactItem.h"

#include "content/progression/Artifact.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/player/Artifact.h"

namespace {
std::string ColorByRarity(RarityEquipment rarity, const std::string& text) {
    static const std::map<RarityEquipment, std::string> colours = {
        {RarityEquipment::Uncommon, "#6DE134"}, {RarityEquipment::Rare, "#18C9C3"}, {RarityEquipment::Epic, "#CF66C6"}};
    return colours.contains(rarity) ? TextMeshUtility::ChangeColor(text, colours.at(rarity)) : text;
}

// Returns the horizontal offset of a card's description bubble, as a fraction of the bubble's width. Moves the bubbles
// of the outer columns towards the center.
float GetBubbleOffset(float cardX) {
    constexpr float outerDistance = 300;  // pixels from the center
    if (cardX < -outerDistance) return .25f;
    return cardX > outerDistance ? -.25f : 0;
}
}  // namespace

std::string ArtifactItem::GetDescriptionKey(int artifactId) {
    return "Artifact/" + GetEnumName(Base::Artifact[artifactId].BuffType);
}

std::string ArtifactItem::GetStat(int artifactId, int level) {
    return Format("{0:0.#}%", level == 0 ? 0 : Base::Artifact[artifactId].GetBonus(level) * 100);
}

void ArtifactItem::Set(int artifactId) {
    id = artifactId;
    const ArtifactEntity& row = Base::Artifact[id];
    int level = Save::Artifact.GetLevel(id);
    frame->SetPicture(EquipmentPictures::GetFramePictureName(row.Rarity));
    icon->SetPicture("IconArtifact/" + row.ArtifactName);
    icon->Owner().SetActive(level > 0);
    questionMark->SetActive(level == 0);
    txtName->SetTerm(level > 0 ? GetDescriptionKey(id) + "Name" : "ArtifactNotUnlock");
    txtLevel->Owner().SetActive(level > 0);
    txtLevel->SetText(ColorByRarity(row.Rarity, std::to_string(level)));
}

void ArtifactItem::Pick(bool isHighlighted) {
    pick->SetActive(isHighlighted);
    if (isHighlighted) Pulse(frame->Owner(), .12f, .25f);
}

void ArtifactItem::OnClick() {
    if (Save::Artifact.GetLevel(id) == 0) return ShowToast("Not_Unlock_Artifact");
    if (info->IsSelfActive()) return;
    for (auto* card : Owner().Parent()->FindComponentsInChildren<ArtifactItem>()) card->info->SetActive(false);
    Run(showing, ShowDescription());
}

Routine ArtifactItem::ShowDescription() {
    RarityEquipment rarity = Base::Artifact[id].Rarity;
    txtTop->SetText(ColorByRarity(rarity, Tr(GetDescriptionKey(id) + "Name")));
    txtBot->SetText(Tr(GetDescriptionKey(id)) + " " +
                    TextMeshUtility::ChangeColor(GetStat(id, Save::Artifact.GetLevel(id)), "#8CFF6A"));
    Box& bubble = *info->GetComponent<Box>();
    bubble.X = bubble.W * GetBubbleOffset(Owner().Position.X);
    info->SetActive(true);
    co_await Seconds(2);
    info->SetActive(false);
}

COMPONENT(ArtifactItem)
