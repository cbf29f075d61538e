#include "services/account/Gift.h"

#include <sstream>

#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Pet.h"
#include "content/store/Product.h"
#include "engine/script/Script.h"
#include "framework/UnbiasedTime.h"
#include "save/Tuning.h"
#include "save/events/EventDefinition.h"
#include "server/Server.h"
#include "services/web/ServerAddress.h"

namespace {
// Whether the amount is positive and fits into the `int` of a record.
bool IsValidAmount(int64_t number) { return number > 0 && number <= std::numeric_limits<int>::max(); }

// Whether players can spend this currency. Nothing in the game costs stamina or titan medals.
bool IsSpendable(CurrencyType currency) {
    return currency != CurrencyType::Stamina && currency != CurrencyType::MedalTitan;
}

bool CanBeGranted(const LootData& reward) {
    if (auto* currency = reward.AsCurrency()) return currency->Value > 0 && IsSpendable(currency->Type);
    if (auto* fragment = reward.AsFragment()) return IsValidAmount(fragment->Amount);
    if (auto* piece = reward.AsEquipment()) return piece->Id == AnyPiece || Base::Equipment.Find(piece->Id);
    if (reward.Type == LootType::Hero) return Base::Hero.Find(int(reward.GetIdOrAmount()));
    if (reward.Type == LootType::Pet) return Base::Pet.Find(int(reward.GetIdOrAmount()));
    return EventDefinition::FindByToken(reward.Type) && IsValidAmount(reward.GetIdOrAmount());
}

LootData ParseReward(const std::string& text) {
    LootData reward;
    // FromText() reads misspelled names as the first enumerator. So accept a text only if converting it back gives the
    // same text.
    bool isExact = FromText(text, reward) && ToText(reward) == text;
    if (!isExact || !CanBeGranted(reward))
        throw std::runtime_error("\"" + text + "\" is neither a product nor a reward");
    return reward;
}

void AddCode(ScriptWords& words) {
    GiftCode gift;
    gift.Code = words.ReadText();
    gift.Value = words.ReadText();
    if (words.HasMoreWords()) gift.Uses = int(words.ReadNumber());
    if (words.HasMoreWords()) gift.ExpiresAt = UnbiasedTime::UtcNow().AddDays(words.ReadNumber());
    if (!GetOrStartBuiltInServer()->AddGiftCode(gift)) throw ScriptError{"this code already exists"};
}
const ScriptCommand gift("gift CODE VALUE [USES [DAYS]]", "creates a gift code on the game's server", AddCode);
}  // namespace

Gift Gift::Parse(const std::string& productOrRewards) {
    if (Base::Product.Find(productOrRewards)) return {.Product = productOrRewards};
    Gift gift;
    std::istringstream stream(productOrRewards + "|");
    for (std::string text; std::getline(stream, text, '|');) gift.Rewards.push_back(ParseReward(text));
    auto containsTokens = [&gift](const EventDefinition& event) { return event.CountTokens(gift.Rewards) > 0; };
    if (std::ranges::count_if(EventDefinition::GetAll(), containsTokens) > 1)
        throw std::runtime_error("each event needs its own code");
    if (gift.GetTotalEnergy() > Tuning().EnergySystem_MaxEnergyAdd)
        throw std::runtime_error("the code contains more energy than a player can have");
    return gift;
}

uint64_t Gift::GetTotalEnergy() const {
    uint64_t energy = 0;
    for (const LootData& reward : Rewards)
        if (auto* currency = reward.AsCurrency(); currency && currency->Type == CurrencyType::Energy)
            energy += currency->Value;
    return energy;
}
