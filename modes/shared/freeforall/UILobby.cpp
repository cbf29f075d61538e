#include "modes/shared/freeforall/UILobby.h"

#include "engine/world/Scene.h"
#include "framework/Draws.h"
#include "modes/shared/HeroWaiting.h"
#include "modes/shared/PlayerName.h"
#include "modes/shared/RankedBattle.h"
#include "modes/shared/freeforall/Lobby.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/UILoading.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/player/Hero.h"
#include "save/player/Tutorial.h"

COMPONENT(UILobby, UIBackableView)

namespace {
// A slot of the lobby, which is empty or shows a hero.
class SlotLobby : public Component {
public:
    Object* txtWaiting = nullptr;
    HeroWaiting* card = nullptr;
    FIELDS(txtWaiting, card)

    void SetTaken(bool isTaken) {
        txtWaiting->SetActive(!isTaken);
        card->Owner().SetActive(isTaken);
    }
    void ShowPlayer() {
        SetTaken(true);
        card->Set(GetPlayerName(), Save::Hero.Power, Save::Hero.Skin, Save::Hero.Pet, true);
    }
    void ShowBot(const HeroPvpData& bot) {
        SetTaken(true);
        card->Set(bot.Name, uint64_t(bot.PowerRange), bot.IdHero, bot.IdPet, false);
    }
};
COMPONENT(SlotLobby)
}  // namespace

void UILobby::Show() { Show(Save::Tutorial.IsAtStep(Lesson::Arena, 2), {}); }

void UILobby::Show(bool isTutorial, std::function<void()> onCancel) {
    if (Scenes::HasPreloadedScene()) return;
    if (!IsActive()) UIBackableView::Show();
    callback = std::move(onCancel);
    backButtonHold = AndroidBackButton->Disable();
    btnCancel->SetActive(true);
    Run(countdownHandle, UpdateElapsedTimeText(), Segment::Real);
    Run(spawnHeroHandle, FillOpponentSlots(isTutorial), Segment::Real);
}

void UILobby::Hide() {
    countdownHandle.Kill();
    spawnHeroHandle.Kill();
    GetAllHeroesInLobby().clear();
    backButtonHold = {};
    UIBackableView::Hide();
}

void UILobby::Cancel() {
    if (Scenes::HasPreloadedScene()) return;
    if (callback) callback();
    Hide();
}

HeroPvpData UILobby::GetHeroData(int tournamentPoints) const {
    return Lobby::GetHeroData(tournamentPoints, GetAllHeroesInLobby());
}

float UILobby::GetNextOpponentDelay() const {
    return MathExtension::Random(Tuning().MinHeroWatingAppear, Tuning().MaxHeroWatingAppear - 1);
}

void UILobby::OnAllOpponentsFound() { PrepareRankedBattle(); }

Routine UILobby::UpdateElapsedTimeText() {
    for (int seconds = 0;; seconds++) {
        txtCountdown->SetText(std::to_string(seconds));
        co_await Seconds(1);
    }
}

Routine UILobby::FillOpponentSlots(bool isTutorial) {
    constexpr float tutorialWait = .2f;
    std::vector<SlotLobby*> listSlots = slots->FindComponentsInChildren<SlotLobby>();
    for (SlotLobby* slot : listSlots) slot->SetTaken(false);
    GetAllHeroesInLobby().clear();
    Save::Hero.Calculator();
    listSlots[0]->ShowPlayer();

    for (size_t i = 1; i < listSlots.size(); i++) {
        co_await Seconds(isTutorial ? tutorialWait : GetNextOpponentDelay());
        HeroPvpData bot = GetHeroData(Save::Tournament.Point);
        if (isTutorial) bot.IdHero = Tuning().IdSkinPvp.at(i - 1);
        GetAllHeroesInLobby().push_back(bot);
        listSlots[i]->ShowBot(bot);
    }
    co_await Seconds(isTutorial ? tutorialWait : GetNextOpponentDelay());
    LoadBattleScene();
}

void UILobby::LoadBattleScene() {
    constexpr float loadingSeconds = 1;
    if (!Scenes::PreloadScene(nextScene)) return Hide();
    btnCancel->SetActive(false);
    OnAllOpponentsFound();
    GetPanel<UILoading>().Loading(loadingSeconds, [] { Scenes::ActivatePreloadedScene(); });
}
