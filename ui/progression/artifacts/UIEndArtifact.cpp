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
    void OnWake() override { Listen(On::EndRollArtifact, &UIEndArtifact::OnArtifactUpgraded); }

    void OnArtifactUpgraded(int artifactId) {
        card->Set(artifactId);
        nameArtifact->SetTerm(ArtifactItem::GetNameKey(artifactId));
        txtDes->SetTerm(ArtifactItem::GetDescriptionKey(artifactId));
        ShowStrengthBeforeAndAfterUpgrade(artifactId);
        Sound::Play("UICommon/equipment_upgrade");
        Show();
    }

    void ShowStrengthBeforeAndAfterUpgrade(int artifactId) {
        const int newLevel = Save::Artifact.GetLevel(artifactId);
        const int previousLevel = newLevel - 1;
        txtOld->SetText(ArtifactItem::GetBonusText(artifactId, previousLevel));
        txtNew->SetText(ArtifactItem::GetBonusText(artifactId, newLevel));
    }
};
COMPONENT(UIEndArtifact, UIBackableView);
}  // namespace
