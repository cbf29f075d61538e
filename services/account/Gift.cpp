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
// What the records keep as an int.
bool IsAmount(int64_t number) { return number > 0 && number <= std::numeric_limits<int>::max(); }

// Nothing in the game asks for the other two.
bool IsOfUse(CurrencyType money) { return money != CurrencyType::Stamina && money != CurrencyType::MedalTitan; }

bool CanBeOwned(const LootData& reward) {
    if (auto* currency = reward.Currency()) return currency->Value > 0 && IsOfUse(currency->Type);
    if (auto* fragment = reward.Fragment()) return IsAmount(fragment->Amount);
    if (auto* piece = reward.Equipment()) return piece->Id == AnyPiece || Base::Equipment.Find(piece->Id);
    if (reward.Type == LootType::Hero) return Base::Hero.Find(int(reward.Number()));
    if (reward.Type == LootType::Pet) return Base::Pet.Find(int(reward.Number()));
    return EventDefinition::FindByToken(reward.Type) && IsAmount(reward.Number());
}

LootData RewardOf(const std::string& text) {
    LootData reward;
    bool isExact = FromText(text, reward) && ToText(reward) == text;  // a misspelt name reads as the first of its kind
    if (!isExact || !CanBeOwned(reward)) throw std::runtime_error("\"" + text + "\" is no product and no reward");
    return reward;
}

void AddCode(ScriptWords& words) {
    GiftCode gift;
    gift.Code = words.ReadText();
    gift.Value = words.ReadText();
    if (words.HasMore()) gift.Uses = int(words.ReadNumber());
    if (words.HasMore()) gift.ExpiresAt = UnbiasedTime::UtcNow().AddDays(words.ReadNumber());
    if (!FindBuiltInServer()->AddGiftCode(gift)) throw ScriptError{"that code exists"};
}
const ScriptCommand gift("gift CODE VALUE [USES [DAYS]]", "creates a gift code on the game's server", AddCode);
}  // namespace

Gift Gift::Parse(const std::string& value) {
    if (Base::Product.Find(value)) return {.Product = value};
    Gift gift;
    std::istringstream texts(value + "|");
    for (std::string text; std::getline(texts, text, '|');) gift.Rewards.push_back(RewardOf(text));
    auto brings = [&gift](const EventDefinition& event) { return event.CountTokens(gift.Rewards) > 0; };
    if (std::ranges::count_if(EventDefinition::GetAll(), brings) > 1)
        throw std::runtime_error("each event needs its own code");
    if (gift.GetTotalEnergy() > Tuning().EnergySystem_MaxEnergyAdd)
        throw std::runtime_error("nobody can hold so much energy");
    return gift;
}

uint64_t Gift::GetTotalEnergy() const {
    uint64_t energy = 0;
    for (const LootData& reward : Rewards)
        if (auto* money = reward.Currency(); money && money->Type == CurrencyType::Energy) energy += money->Value;
    return energy;
}
