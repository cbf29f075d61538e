#include "ui/battle/choice/UISelectAbilityBase.h"

#include "battle/abilities/Cards.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/Pay.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/UIEvolutionItem.h"

COMPONENT(UISelectAbilityBase, UIView)

namespace {
// Whether there is more to take at this level of the hero.
bool OffersMore() {
    enum { AtOddLevels = 1, AtEachFifthLevel };
    int level = Player::S()->Level;
    int when = Save::RemoteConfig.Number("ab_ads_ability");
    if (when == AtOddLevels) return level % 2 == 1;
    if (when == AtEachFifthLevel) return (level + 1) % 5 == 0;
    return true;
}

// Nothing is left to learn: at least something to take along.
const AbilityEntity* Consolation() {
    AbilityType type = MathExtension::RandomBool() ? AbilityType::ClaimCoin : AbilityType::HealPercentHp;
    return BattleRules::S().Abilities->Find(int(type));
}

AbilityModel& Picks() { return Player::S()->Picks; }

// He has not taken it, and it would still bring him something that he keeps.
bool IsLeft(const UIAbilityItem& card) {
    return card.Status() != AbilityItemStatus::Bought && !card.IsGone() && !card.Entity->IsFiller();
}
}  // namespace

UISelectAbilityBase::Audience UISelectAbilityBase::AudienceOfPlayer() {
    auto said = Audience(Save::RemoteConfig.Number("ab_audience_ability"));
    bool isKnown = said == Audience::CollectsAll || said == Audience::Pays;
    return isKnown ? said : Audience::GoesOn;
}

void UISelectAbilityBase::Show() {
    UIView::Show();
    continuing.Kill();
    audience = AudienceOfPlayer();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    auto cards = objAbility->AllBelow<UIAbilityItem>();
    auto drawn = Cards::Draw(int(cards.size()));
    if (drawn.empty()) std::generate_n(std::back_inserter(drawn), cards.size(), Consolation);
    offered.clear();
    evolving = nullptr;
    isCollecting = false;
    for (size_t i = 0; i < cards.size(); i++) {
        cards[i]->Owner().SetActive(i < drawn.size());
        if (i >= drawn.size()) continue;
        cards[i]->Set(AbilityItemStatus::Free);
        cards[i]->Set(*drawn[i], audience == Audience::Pays);
        offered.push_back(cards[i]);
    }
    ultimateAbilityManager->Show();
    txtCollectDiamond->Set(MathExtension::Show(double(Tuning().CollectAll)));
    objTxtAbility->Get<Text>()->SetTerm("Choose an ability");
    ShowBranches(false);
    for (Object* button : {objBtnContinue, objBtnCollect, objTap2Continue}) button->SetActive(false);
}

void UISelectAbilityBase::Hide() {
    UIView::Hide();
    On::ResumeAudioGame.Post();
}

Routine UISelectAbilityBase::ShowContinue() {
    if (objBtnContinue->IsOn()) co_return;
    co_await Seconds(Tuning().DelayContinueAbility);
    ShowWayOn();
    co_await Seconds(1);
    objTap2Continue->SetActive(CollectsAll());
}

void UISelectAbilityBase::ShowWayOn() {
    objBtnContinue->SetActive(!CollectsAll());
    objBtnCollect->SetActive(CollectsAll());
}

void UISelectAbilityBase::OnContinue() {
    if (!IsActive() || isWatchingAd) return;
    Hide();
}

void UISelectAbilityBase::OnGet(UIAbilityItem& card) {
    if (card.Status() != AbilityItemStatus::Free) return;
    for (UIAbilityItem* other : offered) other->Set(OffersMore() ? AbilityItemStatus::Ads : AbilityItemStatus::None);
    Take(card);
}

void UISelectAbilityBase::OnAds(UIAbilityItem& card) {
    if (card.Status() != AbilityItemStatus::Ads || isWatchingAd) return;
    if (audience == Audience::Pays) {
        if (Pay({CurrencyType::Diamond, Tuning().CollectAbility})) TakeMore(card);
        return;
    }
    isWatchingAd = true;  // the choice stays open until the ad is over
    AdsManager::ShowRewardedAd(
        [me = Ref<UISelectAbilityBase>(this), &card](bool isEarned) {
            if (!me) return;
            me->isWatchingAd = false;
            if (isEarned) me->TakeMore(card);
            else Tell("Ads unavailable");
        },
        "R_Ability");
}

void UISelectAbilityBase::TakeMore(UIAbilityItem& card) {
    for (UIAbilityItem* other : offered)
        if (other->Status() != AbilityItemStatus::Bought) other->Set(AbilityItemStatus::None);
    Take(card);
}

void UISelectAbilityBase::Take(UIAbilityItem& card) {
    card.Set(AbilityItemStatus::Bought);
    bool isBranchDue = Cards::IsBranchDue(*card.Entity);
    if (Cards::IsUltimateDue(*card.Entity)) TakeUltimate(card);
    else if (!isBranchDue) Picks().AcceptAbility(card.Entity->Index);
    if (!isBranchDue) return ShowTaken();
    evolving = card.Entity;
    ShowBranches(true);
}

void UISelectAbilityBase::TakeUltimate(const UIAbilityItem& card) {
    Sound::Play("merge");
    if (!card.Merged) return Picks().UnlockUtilmateAbility(card.Entity->Index);
    Picks().MergeSkillAbilityUtilmateAbility(card.Entity->Index, *card.Merged);
}

void UISelectAbilityBase::OnChoose(int branch) {
    if (!evolving) return;
    Picks().AcceptEvolution(evolving->Index, branch);
    evolving = nullptr;
    ShowBranches(false);
    ShowTaken();
    if (isCollecting) CollectRest();
}

void UISelectAbilityBase::ShowBranches(bool on) {
    for (Object* part : {objAbility, objTxtAbility, objButtons, &ultimateAbilityManager->Owner()}) part->SetActive(!on);
    objEvolution->SetActive(on);
    if (!on) return;
    imgEvolving->Set(AbilityLook::Icon(*evolving));
    txtEvolving->SetTerm(AbilityLook::Name(*evolving));
    int branch = 0;
    for (auto* item : objEvolution->AllBelow<UIEvolutionItem>()) item->Set(*evolving, branch++);
}

void UISelectAbilityBase::ShowTaken() {
    for (UIAbilityItem* card : offered) {
        if (card->Status() == AbilityItemStatus::Bought) card->ShowLevel();
        else if (card->IsGone()) card->Set(AbilityItemStatus::None);
    }
    ultimateAbilityManager->Show();
    if (!continuing.IsRunning()) Run(continuing, ShowContinue(), {}, Segment::Real);
    if (!isCollecting) OnGetAbility();
    bool isMoreToHave = std::ranges::count(offered, AbilityItemStatus::Ads, &UIAbilityItem::Status) > 0;
    objTxtAbility->Get<Text>()->SetTerm(isMoreToHave ? "Take one more, or continue" : "Good choice!");
}

void UISelectAbilityBase::PickAtRandom() {
    if (!evolving) OnGet(*MathExtension::Random(offered));
    while (evolving) OnChoose(MathExtension::Random(Cards::OpenBranches(*evolving)));
}

// Everything else on the table. Where none of it is of use, he goes on without paying.
void UISelectAbilityBase::OnCollect() {
    if (isWatchingAd || isCollecting) return;
    bool isAnyLeft = std::ranges::any_of(offered, [](auto* card) { return IsLeft(*card); });
    if (isAnyLeft && !Pay({CurrencyType::Diamond, Tuning().CollectAll})) return;
    isCollecting = true;
    CollectRest();
}

// One card after the other. Whatever evolves asks in which way before the next one is taken.
void UISelectAbilityBase::CollectRest() {
    for (UIAbilityItem* card : offered) {
        if (IsLeft(*card)) Take(*card);
        if (evolving) return;
    }
    OnCollected();
    OnContinue();
}
