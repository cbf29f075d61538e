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
        Object& s = World::GetPersistentRoot().AddChild("Pool");
        s.SetActive(false);
        return s;
    }();
    return store;
}

// Those that wait, of which there is one at least. The last of them is lent next.
std::vector<Object*>& StockOf(const Template& from) {
    auto& stock = waiting[&from];
    if (stock.empty()) Pool::Preload(from, 1);
    return stock;
}

// In the order of their lending: it decides which is used next, and a run must not depend on addresses.
void GiveAllBack() {
    std::vector<std::pair<Object*, uint64_t>> all(lent.begin(), lent.end());
    std::ranges::sort(all, {}, &std::pair<Object*, uint64_t>::second);
    for (auto [o, loan] : all)
        if (lent.contains(o)) Pool::Release(*o);
}
}  // namespace

const Object& Pool::GetSample(const Template& source) { return *StockOf(source).back(); }

Object& Pool::Spawn(const Template& source, Object& parent) {
    auto& stock = StockOf(source);
    Object& o = *stock.back();
    stock.pop_back();
    lent[&o] = loans++;
    source.ResetTransform(o);
    o.SetParent(parent);
    o.SetActive(true);
    return o;
}

Hold Pool::ReleaseWithHold(Object& object) {
    return Hold([o = Ref(&object)] {
        if (o) Release(*o);
    });
}

void Pool::Preload(const Template& source, int count) {
    for (int i = 0; i < count; i++) {
        Object& o = source.Instantiate(Store());
        o.SetActive(false);
        waiting[&source].push_back(&o);
    }
}

void Pool::Release(Object& object, float delay) {
    if (delay > 0) return returns.push_back({&object, Time::Now() + delay});
    if (!lent.erase(&object)) {
        if (object.Parent() != &Store()) object.Destroy();  // it never came from here
        return;
    }
    object.SetActive(false);
    object.ForEach([](Object& below) {
        below.Disable();  // whoever gives it back while he is switched off himself has not come to it yet
        below.life.End();
        for (auto& c : below.components) Scheduler::StopAll(*c);
    });
    object.SetParent(Store());
    waiting[object.Source].push_back(&object);
}

void Pool::Update() {
    for (size_t i = 0; i < returns.size(); i++)
        if (Object* o = returns[i].What; o && Time::HasReached(returns[i].At)) Release(*o);
    std::erase_if(returns, [](const Return& r) { return !r.What; });
}

void Pool::Clear() {
    while (!lent.empty()) GiveAllBack();
    for (auto& [from, stock] : waiting)
        std::erase_if(stock, [](Object* o) {
            bool woke = o->WasEverActive();
            if (woke) World::DestroyNow(*o);
            return woke;
        });
}

void Pool::Remove(Object& object) {
    if (!lent.empty()) object.ForEach([](Object& below) { lent.erase(&below); });
}
