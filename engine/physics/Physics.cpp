#include "engine/physics/Physics.h"

#include <deque>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/physics/CollisionRules.h"
#include "engine/physics/Solid.h"

COMPONENT(Circle);
COMPONENT_AS(Rect, RectCollider);
COMPONENT(Capsule);
COMPONENT(Body);
COMPONENT(Area);

namespace {
uint64_t createdCount = 0;
std::vector<Area*> areas;  // enabled areas in order of creation

bool Contains(const std::vector<Collider*>& list, const Collider* collider) {
    return std::find(list.begin(), list.end(), collider) != list.end();
}
}  // namespace

// The enabled colliders of one layer, sorted by their left edges. Few colliders pass each other within a step, so an
// insertion sort is fast.
class SortedColliders {
public:
    explicit SortedColliders(Layers layer) : Layer(layer) {}
    const Layers Layer;

    void Add(Collider& collider) { entries.push_back({.Collider = &collider}); }
    void Remove(const Collider& collider) {
        std::erase_if(entries, [&](const Entry& entry) { return entry.Collider == &collider; });
    }

    // Called in each step. Sorts the colliders again, because they have moved.
    void Update() {
        if (isSortedInEachStep) Sort();
    }

    // Adds all colliders that overlap `shape` to `result`.
    void FindOverlapping(const Shape& shape, std::vector<Collider*>& result) {
        if (!isSortedInEachStep) Sort();
        isSortedInEachStep = true;
        constexpr float toleratedMovementSinceStep = .25f;
        const Rect searchedArea = shape.GetBounds().Expanded(toleratedMovementSinceStep);
        const float minLeftEdge = searchedArea.X - maxColliderWidth;
        auto isLeftOf = [](const Entry& entry, float x) { return entry.MinX < x; };
        auto entry = std::lower_bound(entries.begin(), entries.end(), minLeftEdge, isLeftOf);
        while (entry != entries.end() && entry->MinX <= searchedArea.MaxX()) {
            const bool isNear = entry->IsNear(searchedArea);
            if (isNear && entry->Collider->GetWorldShape().Overlaps(shape)) result.push_back(entry->Collider);
            ++entry;
        }
    }

private:
    // A collider with its bounding box at the last call of Sort().
    struct Entry {
        float MinX, MaxX, MinY, MaxY;
        ::Collider* Collider;

        bool IsNear(const Rect& area) const { return MaxX >= area.X && MinY <= area.MaxY() && MaxY >= area.Y; }
    };

    // Updates the bounding boxes of all colliders and sorts the entries by `MinX` with an insertion sort.
    void Sort() {
        maxColliderWidth = 0;
        for (size_t i = 0; i < entries.size(); i++) {
            Collider* collider = entries[i].Collider;
            const Rect bounds = collider->GetWorldShape().GetBounds();
            maxColliderWidth = std::max(maxColliderWidth, bounds.W);
            MoveToSortedIndex({bounds.X, bounds.MaxX(), bounds.Y, bounds.MaxY(), collider}, i);
        }
    }

    // Writes `entry` to its sorted position among the entries up to `lastIndex`. Overwrites the entry at `lastIndex`,
    // and expects that all entries before `lastIndex` are sorted.
    void MoveToSortedIndex(const Entry& entry, size_t lastIndex) {
        size_t index = lastIndex;
        while (index > 0 && entries[index - 1].MinX > entry.MinX) {
            entries[index] = entries[index - 1];
            index--;
        }
        entries[index] = entry;
    }

    std::vector<Entry> entries;
    float maxColliderWidth = 0;
    bool isSortedInEachStep = false;  // false until the first search, because some layers are never searched
};

// All enabled colliders, grouped by layer, so that a search for heroes does not check hundreds of enemies.
class Colliders {
public:
    static void Add(Collider& collider) {
        all.push_back(&collider);
        notYetSorted.push_back(&collider);
    }

    static void Remove(Collider& collider) {
        std::erase(all, &collider);
        std::erase(notYetSorted, &collider);
        if (collider.sortedColliders) collider.sortedColliders->Remove(collider);
        collider.sortedColliders = nullptr;
        collider.solid = nullptr;
    }

    static void MoveSolids(float deltaTime) {
        for (Collider* collider : all) {
            UpdateSolid(*collider);
            if (collider->solid) collider->solid->UpdateSimulationFromObject(deltaTime);
        }
        Solid::StepSimulation(deltaTime);
        for (Collider* collider : all)
            if (collider->solid) collider->solid->UpdateObjectFromSimulation(deltaTime);
    }

    // Adds new colliders to the sorted lists, and sorts these lists.
    static void UpdateSortedLists() {
        for (Collider* collider : all) MoveToListOfLayer(*collider);
        notYetSorted.clear();
        for (SortedColliders& list : sortedLists) list.Update();
    }

    static std::vector<Collider*> FindOverlapping(const Shape& shape, Layers layers) {
        std::vector<Collider*> found;
        for (SortedColliders& list : sortedLists)
            if (list.Layer.Intersects(layers)) list.FindOverlapping(shape, found);
        for (Collider* collider : notYetSorted)
            if (collider->Layer.Intersects(layers) && collider->GetWorldShape().Overlaps(shape))
                found.push_back(collider);
        std::sort(found.begin(), found.end(), Collider::WasCreatedBefore);
        return found;
    }

private:
    // Adds the collider to the simulation if it is a body or stops bodies. Otherwise, removes it from the simulation.
    static void UpdateSolid(Collider& collider) {
        const bool isBody = collider.body == &collider;
        Body* body = isBody ? static_cast<Body*>(&collider) : nullptr;
        const bool isSolid = body || CollisionRules::IsSolidLayer(collider.Layer);
        if (!isSolid) collider.solid = nullptr;
        else if (!collider.solid) collider.solid = std::make_unique<Solid>(collider, body);
    }

    // Does nothing if the list of the collider's layer already contains the collider.
    static void MoveToListOfLayer(Collider& collider) {
        SortedColliders* oldList = collider.sortedColliders;
        if (oldList && oldList->Layer == collider.Layer) return;
        if (oldList) oldList->Remove(collider);
        SortedColliders& newList = GetSortedList(collider.Layer);
        newList.Add(collider);
        collider.sortedColliders = &newList;
    }

    static SortedColliders& GetSortedList(Layers layer) {
        for (SortedColliders& list : sortedLists)
            if (list.Layer == layer) return list;
        return sortedLists.emplace_back(layer);
    }

    inline static std::deque<SortedColliders> sortedLists;  // a deque, because colliders keep pointers to these lists
    inline static std::vector<Collider*> all;
    inline static std::vector<Collider*> notYetSorted;  // enabled since the last step, not in a sorted list yet
};

std::vector<Collider*> Physics::FindColliders(const Shape& shape, Layers layers) {
    return Colliders::FindOverlapping(shape, layers);
}
bool Physics::HasColliderAt(Point position, Layers layers) {
    return !FindColliders(Shape::MakeCircle(position, 0), layers).empty();
}

void Physics::Step() {
    if (Time::Delta() == 0) return;
    Colliders::MoveSolids(Time::Delta());
    Colliders::UpdateSortedLists();
    for (Area* area : std::vector(areas))  // a copy, because callbacks can enable and disable areas
        if (area->IsActive()) area->UpdateCollidersInside();
}

Collider::Collider() : creationIndex(createdCount++) {}
Collider::~Collider() = default;

void Collider::OnEnable() {
    body = Owner().FindComponentInParents<Body>();
    Colliders::Add(*this);
}

void Collider::OnDisable() {
    Colliders::Remove(*this);
    while (!containingAreas.empty()) containingAreas.front()->RemoveAndNotifyExit(*this);
}

// Returns the rotation of an object in the world, in degrees. A mirrored parent reverses the rotation.
static float GetWorldRotation(const Object& object) {
    return (object.ToWorld({1, 0}) - object.WorldPosition()).AngleDegrees();
}

Shape MakeWorldShape(const Object& object, float radius, Vec size) {
    Vec scale = object.WorldScale();
    bool isBox = size != Vec{};
    if (isBox) return Shape::MakeBox(object.WorldPosition(), size.ScaledBy(scale), GetWorldRotation(object));
    float largerScale = std::max(std::abs(scale.X), std::abs(scale.Y));
    return Shape::MakeCircle(object.WorldPosition(), radius * largerScale);
}

Shape Capsule::GetWorldShape() const {
    Vec size = Size.ScaledBy(Owner().WorldScale());
    return Shape::MakeCapsule(Owner().WorldPosition(), {std::abs(size.X), std::abs(size.Y)}, GetWorldRotation(Owner()));
}

Area::Area() : creationIndex(createdCount++) {}

void Area::OnEnable() {
    body = Owner().FindComponentInParents<Body>();
    auto wasCreatedBefore = [](const Area* a, const Area* b) { return a->creationIndex < b->creationIndex; };
    areas.insert(std::upper_bound(areas.begin(), areas.end(), this, wasCreatedBefore), this);
}

void Area::OnDisable() {
    disableCount++;
    std::erase(areas, this);
    while (!inside.empty()) RemoveAndNotifyExit(*inside.front());
}

void Area::UpdateCollidersInside() {
    const std::vector<Collider*> detectedColliders = FindDetectedColliders();
    // The callbacks Enter, Stay and Exit can disable any collider and this area.
    auto hasCallbackDisabledArea = [this, initialCount = disableCount] { return disableCount != initialCount; };
    const std::vector<Collider*> previouslyInside = inside;
    for (Collider* collider : previouslyInside) {
        if (hasCallbackDisabledArea()) return;
        if (!Contains(detectedColliders, collider)) RemoveAndNotifyExit(*collider);
    }
    for (Collider* collider : detectedColliders) {
        if (hasCallbackDisabledArea()) return;
        const bool isStillEnabled = collider->IsDetectableByAreas();
        if (isStillEnabled) NotifyEnterOrStay(*collider);
    }
}

// Returns the colliders that currently overlap the area, except for the colliders that the area ignores.
std::vector<Collider*> Area::FindDetectedColliders() const {
    std::vector<Collider*> colliders = Physics::FindColliders(GetWorldShape(), Sees);
    std::erase_if(colliders, [this](const Collider* collider) { return ShouldIgnore(*collider); });
    return colliders;
}

bool Area::ShouldIgnore(const Collider& collider) const {
    const bool belongsToOwnBody = body && collider.body == body;
    const Tags acceptedTags = Only;
    const bool hasWrongTag = acceptedTags && !acceptedTags.Intersects(collider.Tag);
    return !collider.IsDetectableByAreas() || belongsToOwnBody || hasWrongTag;
}

void Area::NotifyEnterOrStay(Collider& collider) {
    if (Contains(inside, &collider)) {
        InvokeCallback(Stay, collider);
        return;
    }
    auto newPosition = std::upper_bound(inside.begin(), inside.end(), &collider, Collider::WasCreatedBefore);
    inside.insert(newPosition, &collider);
    collider.containingAreas.push_back(this);
    InvokeCallback(Enter, collider);
}

void Area::RemoveAndNotifyExit(Collider& collider) {
    if (!std::erase(inside, &collider)) return;
    std::erase(collider.containingAreas, this);
    InvokeCallback(Exit, collider);
}

// Calls the callback. Logs exceptions of the callback, so that the step can continue.
void Area::InvokeCallback(const Callback<Collider&>& callback, Collider& collider) {
    if (!callback) return;
    try {
        callback(collider);
    } catch (const std::exception& e) {
        LogException("Area of " + Owner().Name, e);
    }
}
