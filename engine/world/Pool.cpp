#include "engine/world/Pool.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Time.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::unordered_map<const Template*, std::vector<Object*>> waiting;
std::unordered_map<Object*, uint64_t> lent;  // and how many were lent before it
uint64_t loans = 0;

struct Return {
    Ref<Object> What;
    double At;
};
std::vector<Return> returns;

// What waits hangs here, switched off, whatever scene it served in.
Object& Store() {
    static Object& store = [&]() -> Object& {
        Object& s = World::Kept().AddChild("Pool");
        s.SetActive(false);
        return s;
    }();
    return store;
}

// Those that wait, of which there is one at least. The last of them is lent next.
std::vector<Object*>& StockOf(const Template& from) {
    auto& stock = waiting[&from];
    if (stock.empty()) Pool::Prepare(from, 1);
    return stock;
}

// In the order of their lending: it decides which is used next, and a run must not depend on addresses.
void GiveAllBack() {
    std::vector<std::pair<Object*, uint64_t>> all(lent.begin(), lent.end());
    std::ranges::sort(all, {}, &std::pair<Object*, uint64_t>::second);
    for (auto [o, loan] : all)
        if (lent.contains(o)) Pool::GiveBack(*o);
}
}  // namespace

const Object& Pool::Sample(const Template& from) { return *StockOf(from).back(); }

Object& Pool::Spawn(const Template& from, Object& parent) {
    auto& stock = StockOf(from);
    Object& o = *stock.back();
    stock.pop_back();
    lent[&o] = loans++;
    from.Place(o);
    o.SetParent(parent);
    o.SetActive(true);
    return o;
}

Hold Pool::Lend(Object& o) {
    return Hold([o = Ref(&o)] {
        if (o) GiveBack(*o);
    });
}

void Pool::Prepare(const Template& from, int count) {
    for (int i = 0; i < count; i++) {
        Object& o = from.Make(Store());
        o.SetActive(false);
        waiting[&from].push_back(&o);
    }
}

void Pool::GiveBack(Object& o, float delay) {
    if (delay > 0) return returns.push_back({&o, Time::Now() + delay});
    if (!lent.erase(&o)) {
        if (o.Parent() != &Store()) o.Destroy();  // it never came from here
        return;
    }
    o.SetActive(false);
    o.ForEach([](Object& below) {
        below.Disable();  // whoever gives it back while he is switched off himself has not come to it yet
        below.life.End();
        for (auto& c : below.components) Scheduler::EndAll(*c);
    });
    o.SetParent(Store());
    waiting[o.Source].push_back(&o);
}

void Pool::Step() {
    for (size_t i = 0; i < returns.size(); i++)
        if (Object* o = returns[i].What; o && Time::HasCome(returns[i].At)) GiveBack(*o);
    std::erase_if(returns, [](const Return& r) { return !r.What; });
}

void Pool::Empty() {
    while (!lent.empty()) GiveAllBack();
    for (auto& [from, stock] : waiting)
        std::erase_if(stock, [](Object* o) {
            bool woke = o->HasWoken();
            if (woke) World::DestroyNow(*o);
            return woke;
        });
}

void Pool::Forget(Object& o) {
    if (!lent.empty()) o.ForEach([](Object& below) { lent.erase(&below); });
}
