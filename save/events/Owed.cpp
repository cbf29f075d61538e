#include "save/events/Owed.h"

#include "save/player/General.h"

namespace {
// Adds an amount to one of the same kind. False: there is none, or it is no amount.
bool AddTo(LootData& owed, const LootData& more) {
    auto* money = std::get_if<CurrencyData>(&owed.Data);
    auto* fragments = std::get_if<FragmentData>(&owed.Data);
    if (money && more.Currency() && money->Type == more.Currency()->Type) {
        money->Value += more.Currency()->Value;
        return true;
    }
    bool isSameSlot = fragments && more.Fragment() && fragments->Type == more.Fragment()->Type &&
                      fragments->Random == more.Fragment()->Random;
    if (isSameSlot) fragments->Amount += more.Fragment()->Amount;
    return isSameSlot;
}
}  // namespace

void Owed::Add(const std::vector<LootData>& rewards) {
    std::vector<LootData>& owed = Save::General.Owed;
    for (const LootData& reward : rewards) {
        bool isAdded = std::ranges::any_of(owed, [&](LootData& kept) { return AddTo(kept, reward); });
        if (!isAdded) owed.push_back(reward);
    }
    Save::General.Save();
}

std::vector<LootData> Owed::Take() {
    Save::General.Save();
    return std::exchange(Save::General.Owed, {});
}
