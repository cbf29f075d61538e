// Reads the content of a gift code, which is either a product or a list of rewards. People write these texts by hand,
// so this file rejects everything that a player could not receive completely.
#include "services/account/Gift.h"

#include <sstream>

#include "content/battle/Hero.h"
#include "content/progression/Equipment.h"
#include "content/progression/Pet.h"
#include "content/store/Product.h"
#include "save/Tuning.h"
#include "save/events/EventDefinition.h"

namespace {
// Whether the amount is positive and fits into the `int` of a record.
bool IsValidAmount(int64_t amount) { return amount > 0 && amount <= std::numeric_limits<int>::max(); }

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
    // The other types are event tokens, or items that exist only in battles.
    return EventDefinition::FindByToken(reward.Type) && IsValidAmount(reward.GetIdOrAmount());
}

LootData ParseReward(const std::string& text) {
    LootData reward;
    // FromText() reads misspelled names as the first enumerator. So accept a text only if converting it back gives the
    // same text.
    const bool isValidText = FromText(text, reward) && ToText(reward) == text;
    if (!isValidText || !CanBeGranted(reward))
        throw std::runtime_error("\"" + text + "\" is neither a product nor a reward");
    return reward;
}

// Parses rewards separated by |. Throws if any of them is empty or invalid.
std::vector<LootData> ParseRewards(const std::string& text) {
    constexpr char separator = '|';
    std::istringstream stream(text + separator);  // without the last separator, getline() would skip an empty reward
    std::vector<LootData> rewards;
    std::string rewardText;
    while (std::getline(stream, rewardText, separator)) rewards.push_back(ParseReward(rewardText));
    return rewards;
}

bool ContainsTokensOfSeveralEvents(const std::vector<LootData>& rewards) {
    auto usesTokens = [&rewards](const EventDefinition& event) { return event.CountTokens(rewards) > 0; };
    return std::ranges::count_if(EventDefinition::GetAll(), usesTokens) > 1;
}
}  // namespace

Gift Gift::Parse(const std::string& giftText) {
    const bool isProduct = Base::Product.Find(giftText);
    if (isProduct) return {.Product = giftText};
    Gift gift{.Rewards = ParseRewards(giftText)};
    if (ContainsTokensOfSeveralEvents(gift.Rewards)) throw std::runtime_error("each event needs its own code");
    if (gift.GetTotalEnergy() > Tuning().EnergySystem_MaxEnergyAdd)
        throw std::runtime_error("the code contains more energy than a player can have");
    return gift;
}

uint64_t Gift::GetTotalEnergy() const {
    uint64_t totalEnergy = 0;
    for (const LootData& reward : Rewards) {
        const CurrencyData* currency = reward.AsCurrency();
        const bool isEnergy = currency && currency->Type == CurrencyType::Energy;
        if (isEnergy) totalEnergy += currency->Value;
    }
    return totalEnergy;
}
