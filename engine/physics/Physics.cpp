#include "engine/physics/Physics.h"

#include <deque>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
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

// The colliders of one layer, sorted by their left edges. Few colliders pass each other within a step, so an insertion
// sort is fast.
class ColliderRow {
public:
    explicit ColliderRow(Layers layer) : Layer(layer) {}
    const Layers Layer;

    void Add(Collider& collider) { entries.push_back({.Source = &collider}); }
    void Remove(const Collider& collider) {
        std::erase_if(entries, [&](const Entry& entry) { return entry.Source == &collider; });
    }

    // Sorts the colliders, unless this layer has never been searched. Called once per step.
    void Update() {
        if (wasSearched) Sort();
    }

    // Adds all colliders that overlap `shape` to `result`.
    void FindOverlapping(const Shape& shape, std::vector<Collider*>& result) {
        if (!wasSearched) Sort();
        wasSearched = true;
        constexpr float maxMovement = .25f;  // how far a collider can have moved since the last Sort()
        const Rect searchedArea = shape.GetBounds().Inset(-maxMovement);
        auto isLeftOf = [](const Entry& entry, float x) { return entry.MinX < x; };
        auto entry = std::lower_bound(entries.begin(), entries.end(), searchedArea.X - maxWidth, isLeftOf);
        while (entry != entries.end() && entry->MinX <= searchedArea.MaxX()) {
            Collider* collider = entry->Source;
            if (entry->IsNear(searchedArea) && collider->GetWorldShape().Overlaps(shape)) result.push_back(collider);
            ++entry;
        }
    }

private:
    struct Entry {
        float MinX, MaxX, MinY, MaxY;
        Collider* Source;

        bool IsNear(const Rect& area) const { return MaxX >= area.X && MinY <= area.MaxY() && MaxY >= area.Y; }
    };

    // Updates the bounds of all colliders and sorts them by insertion.
    void Sort() {
        maxWidth = 0;
        for (size_t i = 0; i < entries.size(); i++) {
            Collider* collider = entries[i].Source;
            Rect bounds = collider->GetWorldShape().GetBounds();
            maxWidth = std::max(maxWidth, bounds.W);
            InsertSorted({bounds.X, bounds.MaxX(), bounds.Y, bounds.MaxY(), collider}, i);
        }
    }

    // Replaces the entry `sortedCount` and moves it to its place among the sorted entries before it.
    void InsertSorted(const Entry& newEntry, size_t sortedCount) {
        size_t index = sortedCount;
        while (index > 0 && entries[index - 1].MinX > newEntry.MinX) {
            entries[index] = entries[index - 1];
            index--;
        }
        entries[index] = newEntry;
    }

    std::vector<Entry> entries;
    float maxWidth = 0;
    bool wasSearched = false;
};

// All enabled colliders, grouped by layer, so that a search for heroes does not check hundreds of enemies.
class Colliders {
public:
    static void Add(Collider& collider) {
        all.push_back(&collider);
        added.push_back(&collider);
    }

    static void Remove(Collider& collider) {
        std::erase(all, &collider);
        std::erase(added, &collider);
        if (collider.row) collider.row->Remove(collider);
        collider.row = nullptr;
        collider.solid = nullptr;
    }

    static void MoveSolids(float deltaTime) {
        for (Collider* collider : all) {
            UpdateSolid(*collider);
            if (collider->solid) collider->solid->SyncFromObject(deltaTime);
        }
        Solid::StepSimulation(deltaTime);
        for (Collider* collider : all)
            if (collider->solid) collider->solid->SyncToObject(deltaTime);
    }

    // Moves colliders that are new or have changed their layer into the right row.
    static void UpdateRows() {
        for (Collider* collider : all) {
            bool isInRightRow = collider->row && collider->row->Layer == collider->Layer;
            if (isInRightRow) continue;
            if (collider->row) collider->row->Remove(*collider);
            collider->row = &GetRow(collider->Layer);
            collider->row->Add(*collider);
        }
        added.clear();
        for (ColliderRow& row : rows) row.Update();
    }

    static std::vector<Collider*> FindOverlapping(const Shape& shape, Layers layers) {
        std::vector<Collider*> found;
        for (ColliderRow& row : rows)
            if (row.Layer.Intersects(layers)) row.FindOverlapping(shape, found);
        for (Collider* collider : added)
            if (collider->Layer.Intersects(layers) && collider->GetWorldShape().Overlaps(shape))
                found.push_back(collider);
        std::sort(found.begin(), found.end(), Collider::WasCreatedBefore);
        return found;
    }

private:
    // Adds bodies and obstacles to the simulation, and removes all other colliders from it.
    static void UpdateSolid(Collider& collider) {
        Body* body = collider.body == &collider ? static_cast<Body*>(&collider) : nullptr;
        bool isSolid = body || Solid::IsObstacleLayer(collider.Layer);
        if (!isSolid) collider.solid = nullptr;
        else if (!collider.solid) collider.solid = std::make_unique<Solid>(collider, body);
    }

    static ColliderRow& GetRow(Layers layer) {
        for (ColliderRow& row : rows)
            if (row.Layer == layer) return row;
        return rows.emplace_back(layer);
    }

    inline static std::deque<ColliderRow> rows;  // a deque, because colliders keep pointers to their rows
    inline static std::vector<Collider*> all;
    inline static std::vector<Collider*> added;  // enabled since the last step, not in a row yet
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
    Colliders::UpdateRows();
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
    while (!containingAreas.empty()) containingAreas.front()->RemoveCollider(*this);
}

// Returns the rotation of an object in the world, in degrees. A mirrored parent reverses it.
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
    toggleCount++;
    body = Owner().FindComponentInParents<Body>();
    auto wasCreatedBefore = [](const Area* a, const Area* b) { return a->creationIndex < b->creationIndex; };
    areas.insert(std::upper_bound(areas.begin(), areas.end(), this, wasCreatedBefore), this);
}

void Area::OnDisable() {
    toggleCount++;
    std::erase(areas, this);
    while (!inside.empty()) RemoveCollider(*inside.front());
}

void Area::UpdateCollidersInside() {
    const std::vector<Collider*> detectedColliders = FindDetectedColliders();
    // Each callback can disable any collider and this area.
    const int initialToggleCount = toggleCount;
    auto wasAreaDisabled = [&] { return toggleCount != initialToggleCount; };
    const std::vector<Collider*> previouslyInside = inside;
    for (Collider* collider : previouslyInside)
        if (!wasAreaDisabled() && !Contains(detectedColliders, collider)) RemoveCollider(*collider);
    for (Collider* collider : detectedColliders) {
        if (wasAreaDisabled()) return;
        bool isColliderDisabled = !collider->row;
        if (!isColliderDisabled) AddOrKeepCollider(*collider);
    }
}

std::vector<Collider*> Area::FindDetectedColliders() const {
    std::vector<Collider*> colliders = Physics::FindColliders(GetWorldShape(), Sees);
    std::erase_if(colliders, [&](const Collider* collider) {
        bool isNew = !collider->row;  // enabled since the last step
        bool isOwnBody = body && collider->body == body;
        bool hasWrongTag = Only && !Only.Intersects(collider->Tag);
        return isNew || isOwnBody || hasWrongTag;
    });
    return colliders;
}

void Area::AddOrKeepCollider(Collider& collider) {
    if (Contains(inside, &collider)) {
        InvokeCallback(Stay, collider);
        return;
    }
    auto newPosition = std::upper_bound(inside.begin(), inside.end(), &collider, Collider::WasCreatedBefore);
    inside.insert(newPosition, &collider);
    collider.containingAreas.push_back(this);
    InvokeCallback(Enter, collider);
}

void Area::RemoveCollider(Collider& collider) {
    if (!std::erase(inside, &collider)) return;
    std::erase(collider.containingAreas, this);
    InvokeCallback(Exit, collider);
}

// Calls the callback. Logs its exceptions, so that the step can continue.
void Area::InvokeCallback(const Callback<Collider&>& callback, Collider& collider) {
    if (!callback) return;
    try {
        callback(collider);
    } catch (const std::exception& e) {
        LogException("Area of " + Owner().Name, e);
    }
}
