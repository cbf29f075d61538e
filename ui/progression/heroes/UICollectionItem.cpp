#include "engine/base/Format.h"
#include "ui/progression/heroes/UICollection.h"

void UICollectionItem::ShowEntry(const CollectionEntry& entry, bool isHighlighted) {
    id = entry.Id;
    img->SetPicture(entry.Picture);
    objSelect->SetActive(isHighlighted);
    ShowStatusIcons(entry);
    ShowLevel(entry.Level);
    ShowStarsAndCopies(entry);
}

void UICollectionItem::ShowStatusIcons(const CollectionEntry& entry) {
    objTick->SetActive(entry.IsChosen);
    objLock->SetActive(!entry.IsOwned);
    objNew->SetActive(entry.IsNew);
}

void UICollectionItem::ShowLevel(int level) {
    const bool hasLevel = level > 0;
    txtRank->Owner().SetActive(hasLevel);
    txtRank->SetTerm("Lv.{0}", {level});
}

void UICollectionItem::ShowStarsAndCopies(const CollectionEntry& entry) {
    const bool canGetStar = entry.CopiesForStar > 0;
    objStar->SetActive(entry.HasStars);
    txtStar->SetText(std::to_string(entry.StarCount));
    imgFragment->Owner().SetActive(canGetStar);
    txtFragment->SetText(Format("{0}/{1}", entry.Copies, entry.CopiesForStar));
    imgFragment->SetValueImmediately(float(entry.Copies), float(entry.CopiesForStar));
}

void UICollectionItem::OnClick() { Owner().FindComponentInParents<UICollection>()->ShowEntry(id); }

COMPONENT(UICollectionItem);
