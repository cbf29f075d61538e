#include "app/workshop/scripts/Hammer.h"

#include "app/workshop/scripts/Possessions.h"
#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/script/Hands.h"
#include "engine/world/Scene.h"
#include "framework/Events.h"
#include "panels/SceneRoot.h"

namespace {
constexpr double Lasts = 25;

// What there is less of now than before. Notes what there is.
std::string Loss(std::map<std::string, double>& amounts) {
    std::string loss;
    auto before = std::exchange(amounts, Amounts());
    for (auto& [name, amount] : amounts)
        if (auto had = before.find(name); had != before.end() && amount < had->second)
            loss += Format(" {0}: {1} after {2}", name, amount, had->second);
    return loss;
}
}  // namespace

Bill PaidByHammering(Point at, double apart) {
    std::string bought;
    Subscription listening = On::PurchaseRewarded.Listen([&](const std::string& product) { bought += " " + product; });
    Ref<SceneRoot> scene = SceneRoot::Current();
    auto isHere = [&] { return scene && scene == SceneRoot::Current() && !Scenes::IsHeld(); };
    auto amounts = Amounts();
    Bill bill;
    std::set<Object*> beneath;  // the panels over which others have been open
    for (double since = 0; since < Lasts && isHere(); since += apart) {
        std::vector<Object*> open = scene->AndroidBackButton.Keys();  // the topmost at the end
        Object* top = open.empty() ? nullptr : open.back();
        bool isBare = beneath.contains(top);
        std::erase_if(beneath, [&](Object* panel) { return std::ranges::count(open, panel) == 0; });
        for (Object* panel : open)
            if (panel != top) beneath.insert(panel);
        Script::Hammer(at, apart, apart);
        std::string paid = Loss(amounts) + std::exchange(bought, "");
        if (paid.empty()) continue;
        bill.IsEmpty = false;
        if (!isBare) continue;
        bill.Unmeant = Format("each {0} s pays after {1} s", apart, since) + paid;
        break;
    }
    return bill;
}
