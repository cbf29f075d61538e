#include "engine/physics/Agent.h"

#include <map>
#include <queue>

#include "engine/base/Time.h"

COMPONENT(Agent)

void Agent::Update() {
    Point at = Owner().WorldPosition();
    for (float left = Speed * Time::Delta(); !path.empty() && left > 0;) {
        float next = Distance(at, path.back());
        at = MoveTowards(at, path.back(), left);
        if (next <= left) path.pop_back();
        left -= next;
    }
    Owner().SetWorldPosition(at);
}

void Agent::WalkTo(Point goal) {
    Point from = Owner().WorldPosition();
    path = IsPathClear(from, goal) ? std::vector{goal} : FindPath(from, goal);
}

bool Agent::IsPathClear(Point from, Point to) const {
    return Physics::FindColliders(Shape{{from, to}, 2, Radius}, Avoids).empty();
}

// The shortest way over a grid around the start; its corners, the last one first.
std::vector<Point> Agent::FindPath(Point from, Point to) const {
    constexpr float Side = .5f;
    constexpr size_t MostFields = 4000;
    using Field = std::pair<int, int>;
    struct Step {
        Field Before;
        float Length;
        bool Done = false;
    };
    auto place = [&](Field f) { return from + Vec{float(f.first), float(f.second)} * Side; };
    auto left = [&](Field f) { return Distance(place(f), to); };

    std::map<Field, Step> steps{{{0, 0}, {{0, 0}, 0}}};
    std::priority_queue<std::pair<float, Field>> open;  // the most promising on top
    open.push({0, {0, 0}});
    Field best{0, 0};
    while (!open.empty() && steps.size() < MostFields && left(best) > Side) {
        Field at = open.top().second;
        open.pop();
        Step& here = steps[at];
        if (std::exchange(here.Done, true)) continue;
        if (left(at) < left(best)) best = at;
        for (int dx = -1; dx <= 1; dx++)
            for (int dy = -1; dy <= 1; dy++) {
                Field next{at.first + dx, at.second + dy};
                float length = here.Length + Distance(place(at), place(next));
                auto known = steps.find(next);
                if (known != steps.end() ? known->second.Length <= length : !HasRoomAt(place(next))) continue;
                steps[next] = {at, length};
                open.push({-length - left(next), next});
            }
    }

    std::vector<Point> fields{HasRoomAt(to) && IsPathClear(place(best), to) ? to : place(best)};
    for (Field f = best; f != Field{0, 0}; f = steps[f].Before) fields.push_back(place(steps[f].Before));
    std::vector<Point> corners{fields[0]};  // only where the way must bend
    for (size_t i = 1; i + 1 < fields.size(); i++)
        if (!IsPathClear(corners.back(), fields[i + 1])) corners.push_back(fields[i]);
    return corners;
}
