#include "ui/battle/choice/UISelectAbilityBase.h"

#include "battle/abilities/Cards.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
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
    audience = AudienceOfPlayer();
    On::PauseAudioGame.Post();
    Sound::Play("level");
    auto cards = objAbility->AllBelow<UIAbilityItem>();
    auto drawn = Cards::Draw(int(cards.size()));
    if (drawn.empty()) std::generate_n(std::back_inserter(drawn), cards.size(), Consolation);
    offered.clear();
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
    taking.Kill();
    showingWayOn.Kill();
    On::ResumeAudioGame.Post();
}

bool UISelectAbilityBase::HasTaken() const {
    bool hasAny = std::ranges::count(offered, AbilityItemStatus::Bought, &UIAbilityItem::Status) > 0;
    return !taking.IsRunning() && (hasAny || HasCollectedAll());
}

Routine UISelectAbilityBase::GoOn() {
    Run(showingWayOn, ShowWayOn(), {}, Segment::Real);  // the battle's time may stand still
    co_await Until([this] { return !IsActive(); });
}

Routine UISelectAbilityBase::ShowWayOn() {
    co_await Seconds(Tuning().DelayContinueAbility);
    objBtnContinue->SetActive(!CollectsAll());
    objBtnCollect->SetActive(CollectsAll());
    co_await Seconds(1);
    objTap2Continue->SetActive(CollectsAll());
}

void UISelectAbilityBase::OnContinue() {
    if (!taking.IsRunning()) Hide();
}

void UISelectAbilityBase::Begin(Routine take) {
    if (!taking.IsRunning()) Run(taking, std::move(take));
}

Routine UISelectAbilityBase::TakeFree(UIAbilityItem* card) {
    if (card->Status() != AbilityItemStatus::Free) co_return;
    bool isMoreToHave = !timeLeft && OffersMore();
    for (UIAbilityItem* other : offered) other->Set(isMoreToHave ? AbilityItemStatus::Ads : AbilityItemStatus::None);
    co_await Take(card);
}

Routine UISelectAbilityBase::TakeOneMore(UIAbilityItem* card) {
    if (card->Status() != AbilityItemStatus::Ads) co_return;
    if (audience == Audience::Pays) {
        if (!Pay({CurrencyType::Diamond, Tuning().CollectAbility})) co_return;
    } else {
        auto isEarned = std::make_shared<std::optional<bool>>();  // the answer may come after the choice has gone
        AdsManager::ShowRewardedAd([isEarned](bool answer) { *isEarned = answer; }, "R_Ability");
        co_await Until([isEarned] { return isEarned->has_value(); });
        if (!isEarned->value()) co_return Tell("Ads unavailable");
    }
    for (UIAbilityItem* other : offered)
        if (other->Status() != AbilityItemStatus::Bought) other->Set(AbilityItemStatus::None);
    co_await Take(card);
}

// Everything else on the table. Where none of it is of use, he goes on without paying.
Routine UISelectAbilityBase::TakeAll() {
    bool isAnyLeft = std::ranges::any_of(offered, [](auto* card) { return IsLeft(*card); });
    if (isAnyLeft && !Pay({CurrencyType::Diamond, Tuning().CollectAll})) co_return;
    for (UIAbilityItem* card : offered)
        if (IsLeft(*card)) co_await Take(card);
    Hide();
}

// It brings a level, or in place of that its ultimate, a branch, or both.
Routine UISelectAbilityBase::Take(UIAbilityItem* card) {
    card->Set(AbilityItemStatus::Bought);
    bool isBranchDue = Cards::IsBranchDue(*card->Entity);
    if (Cards::IsUltimateDue(*card->Entity)) TakeUltimate(*card);
    else if (!isBranchDue) Picks().AcceptAbility(card->Entity->Index);
    if (isBranchDue) co_await Evolve(card->Entity);
    ShowTaken();
}

void UISelectAbilityBase::TakeUltimate(const UIAbilityItem& card) {
    Sound::Play("merge");
    if (!card.Merged) return Picks().UnlockUtilmateAbility(card.Entity->Index);
    Picks().MergeSkillAbilityUtilmateAbility(card.Entity->Index, *card.Merged);
}

// He says in which way, or chance does once his time has run out.
Routine UISelectAbilityBase::Evolve(const AbilityEntity* ability) {
    ShowBranches(true);
    imgEvolving->Set(AbilityLook::Icon(*ability));
    txtEvolving->SetTerm(AbilityLook::Name(*ability));
    int way = 0;
    for (auto* item : objEvolution->AllBelow<UIEvolutionItem>()) item->Set(*ability, way++);
    branch.reset();
    co_await Until([this] { return branch || TimeRanOut(); });
    if (!branch) branch = MathExtension::Random(Cards::OpenBranches(*ability));
    Picks().AcceptEvolution(ability->Index, *branch);
    ShowBranches(false);
}

// In place of the cards.
void UISelectAbilityBase::ShowBranches(bool on) {
    for (Object* part : {objAbility, objTxtAbility, objButtons, &ultimateAbilityManager->Owner()}) part->SetActive(!on);
    objEvolution->SetActive(on);
}

void UISelectAbilityBase::ShowTaken() {
    for (UIAbilityItem* card : offered) {
        if (card->Status() == AbilityItemStatus::Bought) card->ShowLevel();
        else if (card->IsGone()) card->Set(AbilityItemStatus::None);
    }
    ultimateAbilityManager->Show();
    bool isMoreToHave = std::ranges::count(offered, AbilityItemStatus::Ads, &UIAbilityItem::Status) > 0;
    objTxtAbility->Get<Text>()->SetTerm(isMoreToHave ? "Take one more, or continue" : "Good choice!");
}
