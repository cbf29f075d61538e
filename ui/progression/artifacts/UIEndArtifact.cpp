// Shows the artifact that a roll has upgraded, with its old and new strength.
#include "engine/sound/Sound.h"
#include "framework/Events.h"
#include "panels/UIView.h"
#include "save/player/Artifact.h"
#include "ui/progression/artifacts/ArtifactItem.h"

namespace {
class UIEndArtifact : public UIBackableView {
public:
    ArtifactItem* card = nullptr;
    Text *nameArtifact = nullptr, *txtDes = nullptr, *txtOld = nullptr, *txtNew = nullptr;
    FIELDS_AFTER(UIBackableView, card, nameArtifact, txtDes, txtOld, txtNew)

private:
    void OnWake() override { Listen(On::EndRollArtifact, &UIEndArtifact::OnShow); }

    void OnShow(int artifactId) {
        const int newLevel = Save::Artifact.GetLevel(artifactId);
        const int previousLevel = newLevel - 1;
        card->Set(artifactId);
        nameArtifact->SetTerm(ArtifactItem::GetNameKey(artifactId));
        txtDes->SetTerm(ArtifactItem::GetDescriptionKey(artifactId));
        txtOld->SetText(ArtifactItem::GetStat(artifactId, previousLevel));
        txtNew->SetText(ArtifactItem::GetStat(artifactId, newLevel));
        Sound::Play("UICommon/equipment_upgrade");
        Show();
    }
};
COMPONENT(UIEndArtifact, UIBackableView);
}  // namespace
