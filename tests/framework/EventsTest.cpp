/*
 * Compares the ID and name of the declared events with a fixed list, in which the position of a
 * name is its ID. The list is one long text that the test splits at spaces, and
 * EventBase::GetAll() supplies the events to look up in it. A renamed, renumbered or doubly
 * declared event makes the test fail.
 */
#include "framework/Events.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {
// The names of all events, in the order of their IDs from 0. Other code relies on the IDs, so they must never change.
const char* const eventNames =
    "None ShowUI HideUI LoginSuccess InterstitialAdOpen InterstitialAdClose RewardedVideoAdOpen "
    "RewardedVideoAdClose PurchaseRewarded LoadSuccess ChangeAds ChangeCurrency ChangeStamina OpenSkin OldSkin "
    "OldPet SetSkin UpSkin SpawnEnemy DieEnemy KillEnemy SpawnWave BeforeHitHero HitHero AfterHitHero DieHero "
    "DieHeroComplete RunGame ClearWave AcceptAbility ApplyAbility ApplyAbilitySuccess ForceApplyAbility Replay "
    "WinGame ShowWinGame NextLevel ShowCwSuccess SpawnBoss LoseGame Surrender InitGame ReviveQuestion "
    "AcceptRevive SkipRevive ShowAlert HideAlert BonusStage OpenEquip AoREquip UpgradeEquip QuickEquip "
    "StartingAbility ShowIntroHero BuyOffer CompleteTutorial NextStepTutorial Tap2ContinueTutorial "
    "ReceiveBattlePass ResetOffer GoFromDailyQuestAchievement ClaimDailyQuest ClaimAchievement "
    "ClickGoOnDailyQuest LevelUpComplete EndCDTime BuyPremium Streak RewardEndGamePvP ShowTimeUp OpenPet SetPet "
    "SelenaCloneDie SelenaBossRespawn LootPizza SpawnEnemyBattleFood WarningEnemy EndWarningEnemy "
    "DisappearEnemyBF ReceiveEvent ReceiveRewardEndSeasson Blacksmith ClickChooseElvolve ChooseMainEvolve "
    "ChooseSubEvolve UnpickElvolve NotAnyElvolvePick EvolveSuccess RemoteConfigComplete UpdateViewEquipment "
    "UnpickElvolveBot CheckDotBlacksmith CheckDotElvolveItem LevelUp ReviveBFDone EndRollArtifact "
    "OpenChestAnimate BuyZonePackage BuyBlackMarket RevertEquipment GrimReaperCooldown ClaimHalloweenMission "
    "ClickGoOnHalloweenMission ClickGoBattleOnHalloweenMission OpenTeleport ReceiveHalloweenPass ChangePumpkin "
    "ChangeChristmasBox BuyHalloweenExchangeSuccess ChangeFragment ReceivedMissionRookie TrackingRookie "
    "LevelUpBonus ZoneSpawnTime KillElite NewHero UpdateGrowthItem ClaimGrowthItem OpenChestSCoroutine "
    "EnterTournament AutoApplyAbilityBotTournament EnterNewRoundTournament EndRoundTournament "
    "ShowAbilityTournament EndChooseAbilityTournament StartBattleTournament TournamentVictory TournamentDefeat "
    "UpdateHudInfoTournament UpdateHUDTimerTournament EndTimerEffectTournament RecognizePlayerInput "
    "CheatHeroDieTournament UITournamentUpdateRankItem ClaimChristmasMission ClickGoOnChristmasMission "
    "ReceiveChristmasPass ChangeChristmasGiftbox BuyChristmasExchangeSuccess SantaBossCooldown "
    "DailyBossEnterBattle DailyBossEnterNewRoundBattle DailyBossEndRoundBattle DailyBossShowAbilityBattle "
    "DailyBossEndChooseAbilityBattle DailyBossStartBattle DailyBossUpdateBossHUD DailyBossUpdateTimer "
    "DailyBossNewBossSpawn DailyBossEndGame DailyBossChangeBossKilled DailyBossClaimMission "
    "DailyBossClickGoOnMission ReceiveDailyBossPass DailyBossBuyExchangeSuccess DailyBossShowTextRound "
    "TitanEnterGame TitanShowAbility TitanEndChooseAbility TitanWaitOppotunity TitanShowPickBoss "
    "TitanActiveImmune TitanStartBattle TitanShowTextBecomeTitan TitanPauseAbility TitanResumeAbility "
    "TitanHeroDie TitanTitanDie TitanHeroRevive TitanUpdateTimerBattle TitanSetNewTitan TitanTimeOut "
    "TitanUpdateKilledHUD TitanUpdateKilledToHealHUD TitanShowEndGameHUD TitanActiveLeaderBoardHUD TitanHeal "
    "TitanClaimMission TitanClickGoOnMission TitanChangeMedal TitanBuyExchangeSuccess TitanBuyShopSuccess "
    "TitanAutoPickAbilityBot TitanUpdateShopItem TitanReviveSuccess NewHeroModeClaimMission "
    "NewHeroModeClickGoOnMission NewHeroModeChangeMedal NewHeroModeBuyExchangeSuccess NewHeroModeBuyShopSuccess "
    "NewHeroModeUpdateShopItem UltimateAddNewAbility MergeAbility ChangeCameraSize StartNuclear StopNuclear "
    "ClickTooltipSetEquipment CloseTooltipSetEquipment CritDamage SetWukong2Ability HeroTakeDmgEvent "
    "HeroMoveEvent AirBombEvent ApplyAbilityCooldownReduction ApplyAbilityIncreaseDuration "
    "ApplyAbilityIncreaseSize BattleFoodShowAbilityBattle BattleFoodEndChooseAbilityBattle PvpShowSelectAbility "
    "PvpEndChooseSelectAbility RevertPet PauseGame RequestChangeToEvent PauseAudioGame ResumeAudioGame "
    "ClaimDailyGift PlusTicketNewHero PlusTicketTitan PlusTicketDailyBoss ChangeFreeADSTicket OnBuyVipMember "
    "OnGetRewardVipMember OnADSPremium ChangeHeartPizza GetDailyReward SetValueDiamondPiggyBank "
    "ClaimDiamondPiggyBank ClosePiggyBank OnChangePizza PizzaClaimMission BuyPackageSuccess "
    "PizzaExchangeSuccesfull CompleteMissionPizza ClaimExchangeHalloween CompleteMissionHalloween "
    "ChangeHeartHalloween OnGetBingoRewardContainer OnGetBingo CompleteMissionBingo OnBuyBingoPackageSuccesfull "
    "BingoClaimMission PlusMilestone ClaimMilestone OnGetPurchaseSuccesfull ClaimPurchaseReward "
    "OnChangeCoinFortune CompleteMissionWheel ClaimMissionWheelEvent OnBuyWheelPackageSuccesfull "
    "BuyBattlePassCharacter ResetBattlePassCharacter ";
}  // namespace

// The check goes from events to names and not the other way round. A name whose event is no longer
// declared can therefore stay in the list, and it has to, because removing it would shift the
// names after it to lower IDs. New names belong at the end for the same reason.
TEST(Events, KeepTheirIds) {
    // The compiler joins the literals without adding anything between them, so the space at the
    // end of each one matters. Without the space after RewardedVideoAdOpen, for example, that name
    // (ID 6) would merge with RewardedVideoAdClose (ID 7), and PurchaseRewarded would move from 8
    // to 7.
    std::istringstream text(eventNames);
    // The empty braces become a default-constructed iterator, which marks the end of the stream.
    // An istream_iterator does not convert to a string, so the outer braces select the constructor
    // that takes a range rather than a list of two elements.
    std::vector<std::string> names{std::istream_iterator<std::string>(text), {}};
    // Starting at 0 also rules out an event with ID 0, the position of "None" in the list.
    int previousId = 0;
    for (EventBase* event : EventBase::GetAll()) {
        // IDs from 251 on are left out before the lookup, so they need no name here. If the list
        // grows to that ID, this limit has to rise with it, or the new events go unchecked.
        if (event->Id >= 251) continue;  // events of the engine
        // Uses at() so that an ID beyond the end of the list throws and fails the test instead of
        // reading past the vector. The comparison is exact, so the spelling in the list has to
        // follow the declaration letter by letter.
        EXPECT_EQ(event->Name, names.at(event->Id));
        // Two declarations of the same event both pass the name check, so this comparison is what
        // finds them. It looks at the previous event alone and thus relies on GetAll() returning
        // equal IDs next to each other.
        EXPECT_NE(event->Id, previousId) << event->Name << " is declared twice";
        previousId = event->Id;
    }
}
