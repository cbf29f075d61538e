// Shows a zone of the campaign on the Battle tab: its name, its boss, an icon for each level, and the map in the
// background. PlacesOfZones.cpp adds the objects in front of the map.
#include "content/Settings.h"
#include "engine/screen/FillRows.h"
#include "save/player/User.h"
#include "ui/menu/UIMainMenu.h"

namespace {
constexpr Color Lit{1, 1, 1, 1};
constexpr Color Shadow{.1f, .06f, .22f, 1};  // tint of a boss whose zone cannot be played yet

const char* GetLevelIcon(const LevelEntity& level, bool isZoneCompleted) {
    if (isZoneCompleted) return "Level/Done";
    return level.Mission.Type == MissionType::KillBoss ? "Level/Boss" : "Level/Open";
}

// A background that fades from one opacity to another.
struct FadingBackground {
    Box* View;
    float StartOpacity, TargetOpacity;

    void ApplyProgress(float progress) const {
        View->Alpha = Lerp(StartOpacity, TargetOpacity, progress);
        View->Owner().SetActive(View->Alpha > 0);
    }
};
}  // namespace

void UIMainMenu::ShowZone(const ZoneEntity& zone, float fadeDuration) {
    txtName->SetText(std::to_string(zone.Id + 1) + ". " + Tr("Zone_Name/" + std::to_string(zone.Id)));
    FadeToMapBackground(Base::BackgroundMap[zone.Id].MapId, fadeDuration);
    ShowBoss(zone);
    const bool isCompleted = Save::User.HasCompletedZone(zone.Id);
    FillRows(*levels, *level, zone.Level, [isCompleted](Image& icon, const LevelEntity& levelEntity) {
        icon.SetPicture(GetLevelIcon(levelEntity, isCompleted));
    });
}

void UIMainMenu::ShowBoss(const ZoneEntity& zone) {
    const Figure* figure = Figure::Find("Enemy/" + std::to_string(zone.GetBossId()));
    const bool isUnlocked = zone.Id <= Save::User.GetNextZone();
    boss->Tint = isUnlocked ? Lit : Shadow;
    if (boss->puppet == figure) return;
    boss->puppet = figure;
    bossAnimation.Kill();
    Run(bossAnimation, AnimateBoss());
}

Routine UIMainMenu::AnimateBoss() {
    co_await boss->Play("Appear");
    boss->PlayLooping("Threaten");
}

void UIMainMenu::FadeToMapBackground(int mapId, float fadeDuration) {
    const auto& mapBackgrounds = lands->Children();
    std::vector<FadingBackground> backgrounds;
    for (int id = 0; id < int(mapBackgrounds.size()); id++) {
        Box* background = mapBackgrounds[id]->GetComponent<Box>();
        const float targetOpacity = id == mapId ? 1 : 0;
        backgrounds.push_back({background, background->Alpha, targetOpacity});
    }
    backgroundFade.Stop();
    backgroundFade = Animate(Owner(), {.Seconds = fadeDuration}, [backgrounds](float progress) {
        for (const FadingBackground& background : backgrounds) background.ApplyProgress(progress);
    });
}
