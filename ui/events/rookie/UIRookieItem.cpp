/*
 * Turns the progress of a rookie mission into a goal row, which the UIGoal component on the same
 * object displays. The mission's type doubles as the goal's ID, and UIRookie converts it back to
 * claim the reward or open a screen.
 */
#include "ui/events/rookie/UIRookieItem.h"

#include "engine/device/Language.h"
#include "ui/quests/Goal.h"

COMPONENT(UIRookieItem);

namespace {
std::string FormatMissionText(const RookieMissionProgress& progress) {
    const RookieMissionType type = progress.Mission->Type;
    const std::string term = "Rookie_Mission/" + GetEnumName(type);
    // Upgrade missions need their own text because they also name a required level. A target of 1
    // uses the term that ends in "/1", a target of 3 the plain term.
    if (type != RookieMissionType::UpgradeEquipment) return FormatGoalText(term, uint64_t(progress.Target));
    const std::string singularTerm = term + "/1";
    return Tr(progress.Target == 1 ? singularTerm : term, progress.Target, progress.RequiredLevel);
}
}  // namespace

MenuScreen UIRookieItem::GetDestination(RookieMissionType type) {
    using enum RookieMissionType;
    if (type == CompleteZone || type == KillEnemy) return MenuScreen::Play;
    if (type == EvolutionEquipment || type == UpgradeEquipment) return MenuScreen::Hero;
    if (type == OpenGoldenChest) return MenuScreen::Chests;
    if (type == CountArtifact) return MenuScreen::Artifacts;
    // Set() relies on this value to show a disabled claim button for missions that have no screen
    // to go to.
    return MenuScreen::None;
}

// `day` must be a day that has this mission, because value() throws if the day's reward is empty.
// The points are read at the same index.
void UIRookieItem::Set(const RookieMissionProgress& progress, int day) {
    const RookieMissionEntity& mission = *progress.Mission;
    const LootData& reward = mission.Reward[day].value();  // set on each day that has the mission
    const bool hasDestination = GetDestination(mission.Type) != MenuScreen::None;
    txtPoint->SetText(std::to_string(mission.Point[day]));
    GetComponent<UIGoal>()->ShowGoal({.Id = int(mission.Type),
                                      .Text = FormatMissionText(progress),
                                      .Current = uint64_t(progress.Value),
                                      .Target = uint64_t(progress.Target),
                                      .Rewards = {reward},
                                      .IsClaimed = progress.IsReceived,
                                      .HasDestination = hasDestination,
                                      .ShowsDisabledClaimButton = !hasDestination});
}
