// The card of an artifact. A tap shows the artifact's description in a bubble for two seconds.
#include "ui/progression/artifacts/ArtifactItem.h"

#include "content/progression/Artifact.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/Motion.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/Search.h"
#include "save/player/Artifact.h"

namespace {
// Gives a text the color of a rarity. Artifacts have only three rarities. For other rarities, returns the text
// unchanged.
std::string ColorByRarity(RarityEquipment rarity, const std::string& text) {
    static const std::map<RarityEquipment, std::string> rarityColors = {
        {RarityEquipment::Uncommon, "#6DE134"}, {RarityEquipment::Rare, "#18C9C3"}, {RarityEquipment::Epic, "#CF66C6"}};
    const std::string* color = FindValue(rarityColors, rarity);
    return color ? TextMeshUtility::ChangeColor(text, *color) : text;
}

// Returns the horizontal offset of a card's description bubble, as a fraction of the bubble's width. In the outer
// columns, the bubbles are closer to the center than their cards.
float GetBubbleOffset(float cardX) {
    constexpr float outerColumnDistance = 300;  // pixels from the center
    constexpr float outerColumnOffset = .25f;
    if (cardX < -outerColumnDistance) return outerColumnOffset;
    if (cardX > outerColumnDistance) return -outerColumnOffset;
    return 0;
}
}  // namespace

std::string ArtifactItem::GetDescriptionKey(int artifactId) {
    return "Artifact/" + GetEnumName(Base::Artifact[artifactId].BuffType);
}

std::string ArtifactItem::GetNameKey(int artifactId) { return GetDescriptionKey(artifactId) + "Name"; }

std::string ArtifactItem::GetStat(int artifactId, int level) {
    const float bonusPercentage = level == 0 ? 0 : Base::Artifact[artifactId].GetBonus(level) * 100;
    return Format("{0:0.#}%", bonusPercentage);
}

void ArtifactItem::Set(int shownArtifactId) {
    id = shownArtifactId;
    const ArtifactEntity& artifact = Base::Artifact[id];
    const int level = Save::Artifact.GetLevel(id);
    const bool isOwned = level > 0;
    frame->SetPicture(EquipmentPictures::GetFramePictureName(artifact.Rarity));
    icon->SetPicture("IconArtifact/" + artifact.ArtifactName);
    icon->Owner().SetActive(isOwned);
    questionMark->SetActive(!isOwned);
    txtName->SetTerm(isOwned ? GetNameKey(id) : "ArtifactNotUnlock");
    txtLevel->Owner().SetActive(isOwned);
    txtLevel->SetText(ColorByRarity(artifact.Rarity, std::to_string(level)));
}

void ArtifactItem::SetHighlighted(bool isHighlighted) {
    constexpr float growth = .12f;    // fraction of the normal size
    constexpr float duration = .25f;  // seconds
    pick->SetActive(isHighlighted);
    if (isHighlighted) Pulse(frame->Owner(), growth, duration);
}

void ArtifactItem::OnClick() {
    const bool isOwned = Save::Artifact.GetLevel(id) > 0;
    const bool isDescriptionVisible = info->IsSelfActive();
    if (!isOwned) {
        ShowToast("Not_Unlock_Artifact");
    } else if (!isDescriptionVisible) {
        HideDescriptionsOfAllCards();
        Run(descriptionRoutine, ShowDescription());
    }
}

void ArtifactItem::HideDescriptionsOfAllCards() {
    const Object& cardList = *Owner().Parent();
    for (ArtifactItem* card : cardList.FindComponentsInChildren<ArtifactItem>()) card->info->SetActive(false);
}

Routine ArtifactItem::ShowDescription() {
    constexpr double readingTime = 2;  // seconds
    FillDescription();
    Box& bubble = *info->GetComponent<Box>();
    bubble.X = bubble.W * GetBubbleOffset(Owner().Position.X);
    info->SetActive(true);
    co_await Seconds(readingTime);
    info->SetActive(false);
}

void ArtifactItem::FillDescription() {
    constexpr const char* bonusColor = "#8CFF6A";
    const std::string bonus = GetStat(id, Save::Artifact.GetLevel(id));
    txtTop->SetText(ColorByRarity(Base::Artifact[id].Rarity, Tr(GetNameKey(id))));
    txtBot->SetText(Tr(GetDescriptionKey(id)) + " " + TextMeshUtility::ChangeColor(bonus, bonusColor));
}

COMPONENT(ArtifactItem);
