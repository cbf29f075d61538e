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

    void OnShow(int id) {
        int level = Save::Artifact.GetLevel(id);
        card->Set(id);
        nameArtifact->SetTerm(ArtifactItem::GetDescriptionKey(id) + "Name");
        txtDes->SetTerm(ArtifactItem::GetDescriptionKey(id));
        txtOld->SetText(ArtifactItem::GetStat(id, level - 1));
        txtNew->SetText(ArtifactItem::GetStat(id, level));
        Sound::Play("UICommon/equipment_upgrade");
        Show();
    }
};
COMPONENT(UIEndArtifact, UIBackableView)
}  // namespace
