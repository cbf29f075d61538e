// What all battles outside of the campaign have in common. Each mode derives a class from this one. A battle has four
// steps:
// 1. OnWake(): the mode calls InitBattle(), and then changes the rules that differ from those of the other modes.
// 2. PlayBattle(): the mode describes the course of the battle.
// 3. StopFight(): the mode ends the battle. From now on, IsOver() is true, and nobody moves behind the result.
// 4. ReturnToMenu(): the player leaves. This is also possible before the end of the battle.
//
// SideBattleHeroes.cpp creates the heroes.
#include "modes/shared/SideBattle.h"

#include "engine/sound/Sound.h"
#include "modes/shared/SideScene.h"
#include "panels/dialogs/UILoading.h"
#include "save/DatasaveManager.h"

namespace {
Ref<SideBattle> current;
}  // namespace

SideBattle* SideBattle::GetCurrent() { return current; }

// Modes call this function instead of BattleRules::OnWake().
void SideBattle::InitBattle(GameMode mode, AbilityTable& abilityTable) {
    BattleRules::OnWake();
    current = this;
    GameManager::MenuTabAfterBattle = mode;  // the menu knows the tab of each mode
    Abilities = &abilityTable;
    SetDefaultRules();
    Listen(On::Surrender, &SideBattle::ReturnToMenu);
    Listen(On::DieEnemy, &SideBattle::NotifyAbilitiesOfKill);
}

// Changes the rules that differ from the campaign. BattleRules.h explains each of them.
void SideBattle::SetDefaultRules() {
    HasSmallBattlefield = true;
    OffersAbilitiesOfUltimates = true;
    SavesRun = false;
    CanReplay = false;
    DropsLoot = false;
    GrantsMoney = false;
    HasLevelUps = false;
    ShowsLearntAbilities = false;
    UltimateNeedsSupportAbility = false;
}

// Posts On::KillEnemy for abilities that react to kills. In the campaign, ZoneLevels posts this event instead.
void SideBattle::NotifyAbilitiesOfKill(const EnemyDieData& death) { On::KillEnemy.Post(death); }

void SideBattle::OnStart() {
    Sound::PlayMusic(Music);
    GetPanel<UIPickBatch>().OnPicked.Connect(*this, &SideBattle::OnCardPicked);
    Run(course, PlayBattle());
}

void SideBattle::OnDestroy() { DatasaveManager::Save(); }

Routine SideBattle::OfferAbilityCards(int choiceCount, int timeLimit) {
    ScopedHold pause = PauseRoutinesAndHeroes();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();  // open dialogs would cover the cards
    co_await GetPanel<UIPickBatch>().OfferAbilityCards(choiceCount, timeLimit);
    pause.Release();
    co_await WaitForPlayer();
}

void SideBattle::StopFight() {
    endPause = PauseRoutinesAndHeroes();  // until the scene closes
    course.Kill();
    GetClock().Stop();
    SideScene::GetCurrentSideScene()->CloseOpenDialogs();
}

void SideBattle::ReturnToMenu() {
    if (hasLeft) return;
    hasLeft = true;
    if (!IsOver()) StopFight();
    GetPanel<UILoading>().LoadScene("Menu", /*activateWhenLoaded=*/true);
}

COMPONENT(SideBattle, BattleRules);
