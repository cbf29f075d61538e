#include "engine/world/Pool.h"

#include <algorithm>
#include <unordered_map>

#include "engine/base/Time.h"
#include "engine/world/Scheduler.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"

namespace {
std::unordered_map<const Template*, std::vector<Object*>> waiting;
std::unordered_map<Object*, uint64_t> lent;  // spawned objects with their serial numbers
uint64_t loans = 0;

struct Return {
    Ref<Object> What;
    double At;
};
std::vector<Return> returns;

// Returns the inactive parent of all objects that wait for reuse.
Object& Store() {
    static Object& store = [&]() -> Object& {
        Object& s = World::GetPersistentRoot().AddChild("Pool");
        s.SetActive(false);
        return s;
    }();
    return store;
}

// Returns the objects that are ready for reuse. Creates one if there is none. Spawn() uses the last one.
std::vector<Object*>& StockOf(const Template& from) {
    auto& stock = waiting[&from];
    if (stock.empty()) Pool::Preload(from, 1);
    return stock;
}

// Releases all spawned objects in the order in which they were spawned. This order decides which object is reused next,
// so it must be the same in each run.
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
        if (object.Parent() != &Store()) object.Destroy();  // the object was not spawned by the pool
        return;
    }
    object.SetActive(false);
    object.ForEach([](Object& below) {
        below.Disable();  // necessary if Release() was called while the object was being disabled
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
