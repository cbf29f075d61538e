// The lobby before a free-for-all battle. The opponents are bots, which join one by one as if they were other players.
// The battle starts when all slots are filled. It reads the opponents from the same list as the lobby,
// GetAllHeroesInLobby(). ArenaLobby.cpp contains what other battles replace.
#include "modes/shared/freeforall/UILobby.h"

#include "engine/world/Scene.h"
#include "modes/shared/freeforall/SlotLobby.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UILoading.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"

COMPONENT(UILobby, UIBackableView);

namespace {
// Whether the lobby is full, so that the next scene is the battle.
bool IsBattleStarting() { return Scenes::HasPreloadedScene(); }

void ShowOnlyPlayer(const std::vector<SlotLobby*>& lobbySlots) {
    for (SlotLobby* slot : lobbySlots) slot->SetTaken(false);
    lobbySlots.front()->ShowPlayer();
}
}  // namespace

void UILobby::Show(bool isTutorial, std::function<void()> cancelCallback) {
    if (IsBattleStarting()) return;
    if (!IsActive()) UIBackableView::Show();
    isInTutorial = isTutorial;
    onCancel = std::move(cancelCallback);
    backButtonHold = AndroidBackButton->Disable();
    btnCancel->SetActive(true);
    Run(countdownHandle, UpdateElapsedTimeText(), Segment::Real);
    Run(spawnHeroHandle, FillSlotsAndStartBattle(), Segment::Real);
}

void UILobby::Hide() {
    countdownHandle.Kill();
    spawnHeroHandle.Kill();
    ClearOpponents();
    backButtonHold = {};
    UIBackableView::Hide();
}

void UILobby::Cancel() {
    if (IsBattleStarting()) return;
    if (onCancel) onCancel();
    Hide();
}

Routine UILobby::UpdateElapsedTimeText() {
    for (int seconds = 0;; seconds++) {
        txtCountdown->SetText(std::to_string(seconds));
        co_await Seconds(1);
    }
}

Routine UILobby::FillSlotsAndStartBattle() {
    const std::vector<SlotLobby*> lobbySlots = slots->FindComponentsInChildren<SlotLobby>();
    ClearOpponents();
    Save::Hero.UpdatePower();
    ShowOnlyPlayer(lobbySlots);
    for (size_t slotIndex = 1; slotIndex < lobbySlots.size(); slotIndex++) {
        co_await WaitForNextOpponent();
        const HeroPvpData opponent = GenerateOpponent();
        AddOpponent(opponent);
        lobbySlots[slotIndex]->ShowBot(opponent);
    }
    co_await WaitForNextOpponent();  // the player sees the last opponent
    const bool canStart = Scenes::PreloadScene(nextScene);
    if (canStart) StartBattle();
    else Hide();  // also ends this routine
}

HeroPvpData UILobby::GenerateOpponent() const {
    HeroPvpData opponent = GetHeroData(Save::Tournament.Point);
    if (isInTutorial) opponent.IdHero = GetNextTutorialHero();
    return opponent;
}

int UILobby::GetNextTutorialHero() const {
    const size_t opponentIndex = GetAllHeroesInLobby().size();
    return Tuning().IdSkinPvp.at(opponentIndex);
}

Routine UILobby::WaitForNextOpponent() {
    constexpr float tutorialDelay = .2f;  // seconds
    co_await Seconds(isInTutorial ? tutorialDelay : GetNextOpponentDelay());
}

// Shows the loading screen for a second. Then the scene of the battle opens.
void UILobby::StartBattle() {
    btnCancel->SetActive(false);
    PrepareBattle();
    GetPanel<UILoading>().FillBar(/*seconds=*/1, [] { Scenes::ActivatePreloadedScene(); });
}
