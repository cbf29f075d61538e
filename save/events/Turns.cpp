#include "save/events/Turns.h"

#include "framework/UnbiasedTime.h"
#include "save/Search.h"

TurnsSave Save::Turns;

bool FromValue(const Value& from, PutAside& to) {
    const Value *turn = from.Find("Of"), *kept = from.Find("Kept");
    if (!turn || !ReadValue(*turn, to.Of)) return false;
    to.Kept = kept ? *kept : Value();
    return true;
}

Value ToValue(const PutAside& aside) { return Value::Map{{"Of", WriteValue(aside.Of)}, {"Kept", aside.Kept}}; }

namespace {
using List = std::vector<PutAside>;

List::iterator Find(List& aside, const Turn& turn) {
    return std::ranges::find_if(aside, [&turn](const PutAside& other) { return other.Of.IsSameAs(turn); });
}

DateTime BeginningOf(const Turn& turn) { return turn.IsNone() ? UnbiasedTime::UtcNow().Date() : turn.Start.Date(); }

// For a new player, and for the records of an earlier version, which may tell the end of their turn.
EventShelf FirstShelf(const EventKind& event) {
    Season season = event.Dates();
    Turn told = season.Told();
    DateTime end = event.EndTime ? event.EndTime() : DateTime();
    if (end == DateTime()) return {.Open = season.Lasts(told) ? told : Turn()};
    return {.Open = end > told.Start ? told : Turn{end.AddDays(-1), end}};
}

EventShelf& ShelfOf(const EventKind& event) {
    std::map<GameEvent, EventShelf>& shelves = Save::Turns.Of;
    if (!shelves.contains(event.Id)) {
        EventShelf& first = shelves[event.Id] = FirstShelf(event);
        first.Since = BeginningOf(first.Open);
    }
    return shelves[event.Id];
}

// The open one on its days of grace, also if the dates have gone on to the next; else the one that they tell of. None
// between two turns.
Turn DueTurn(const Turn& open, const Season& season) {
    DateTime now = UnbiasedTime::UtcNow();
    Turn told = season.Told();
    bool hasGrace = open.End <= now && now < season.Closes(open.End);
    if (hasGrace) return open;
    bool wasPutOff = open == told && now < told.Start;
    return wasPutOff || season.Lasts(told) ? told : Turn();
}

bool IsInUse(GameEvent event) {
    TurnEnd end{event};
    On::TurnEnds.Post(end);
    return end.IsPutOff;
}

Value Write(const EventKind& event) {
    Value::List kept;
    for (const StoredRecord& record : event.Records) kept.push_back(record.Write());
    for (const RecordPart& part : event.Parts) kept.push_back(part.Write());
    return kept;
}

void Read(const EventKind& event, const Value& kept) {
    event.Reset();
    const Value::List* stored = kept.AsList();
    size_t records = event.Records.size();
    for (size_t i = 0; stored && i < std::min(stored->size(), records + event.Parts.size()); i++) {
        if (i >= records) {
            event.Parts[i - records].Read(stored->at(i));
            continue;
        }
        event.Records[i].Renew();
        event.Records[i].Read(stored->at(i));
    }
    event.Fix();
}

// False: the open record is that turn's from now on. So it is after the time between two turns, and where a wrong clock
// had begun a later one.
bool Change(const EventKind& event, EventShelf& shelf, const Turn& due) {
    auto next = Find(shelf.Aside, due);
    bool isNew = next == shelf.Aside.end();
    bool wasAhead = !due.IsNone() && due.Start < shelf.Open.Start;
    if (isNew && (shelf.Open.IsNone() || wasAhead)) return false;
    if (isNew) next = Find(shelf.Aside, Turn());  // what was paid late
    PutAside taken;
    if (next != shelf.Aside.end()) {
        taken = std::move(*next);
        shelf.Aside.erase(next);
    }
    shelf.Aside.push_back({shelf.Open, Write(event)});
    Read(event, taken.Kept);
    return true;
}

// The last few stay, since what was paid after them belongs to the next one.
void DropLongPast(List& aside) {
    constexpr size_t few = 3;
    auto isLongPast = [](const PutAside& other) {
        return !other.Of.IsNone() && UnbiasedTime::IsOver(other.Of.End.AddDays(30));
    };
    auto oldest = std::ranges::find_if(aside, isLongPast);
    if (aside.size() > few && oldest != aside.end()) aside.erase(oldest);
}
}  // namespace

bool Turns::Follow() {
    bool isChanged = false;
    std::vector<GameEvent> over;
    for (const EventKind& event : EventKind::All()) {
        if (!event.TakesTurns()) continue;
        EventShelf& shelf = ShelfOf(event);
        const Turn before = shelf.Open;
        Season season = event.Dates();
        if (before.IsSameAs(season.Told())) shelf.Open = season.Told();  // prolonged, cut short or moved
        Turn due = DueTurn(shelf.Open, season);
        shelf.Since = std::min(shelf.Since, BeginningOf(due));  // a wrong clock may have begun it
        if (due != shelf.Open && !IsInUse(event.Id)) {
            if (Change(event, shelf, due) && !before.IsNone()) over.push_back(event.Id);
            DropLongPast(shelf.Aside);
            shelf.Open = due;
        }
        isChanged |= shelf.Open != before;
        if (event.EndTime) event.EndTime() = shelf.Open.End;
    }
    if (isChanged) Save::Changed();
    for (GameEvent event : over) On::EventOver.Post(event);
    return isChanged;
}

std::optional<Turn> Turns::Current(GameEvent event) {
    const Turn& open = ShelfOf(EventKind::Of(event)).Open;
    bool hasBegun = !open.IsNone() && open.Start.Date() <= UnbiasedTime::UtcNow();
    return hasBegun ? std::optional(open) : std::nullopt;
}

void Turns::Count(Deed deed, int64_t amount) {
    for (const EventKind& event : EventKind::All()) {
        auto* count = FindKey(event.Counts, deed);
        bool isOff = event.TakesTurns() && !Current(event.Id);
        if (count && !isOff) (*count)(amount);
    }
    if (deed != Deed::DefeatEnemy) Save::Changed();  // kills are kept when the battle ends
}

bool Turns::IsOfOpenTurn(GameEvent event, DateTime paid) {
    const EventKind& kind = EventKind::Of(event);
    if (!kind.TakesTurns()) return true;
    const EventShelf& shelf = ShelfOf(kind);
    Season season = kind.Dates();
    DateTime beginning = BeginningOf(shelf.Open);  // a wrong clock may have opened later ones
    auto isOfPast = [&](const PutAside& other) {
        return !other.Of.IsNone() && other.Of.Start < beginning && paid < season.Closes(other.Of.End);
    };
    return paid >= shelf.Since && std::ranges::none_of(shelf.Aside, isOfPast);
}

void Turns::KeepDates(const TurnsSave& before) {
    for (auto& [event, shelf] : before.Of) {
        EventShelf& restored = ShelfOf(EventKind::Of(event));
        restored.Since = std::min(restored.Since, shelf.Since);
        for (const PutAside& past : shelf.Aside) {
            bool isKnown = past.Of.IsSameAs(restored.Open) || Find(restored.Aside, past.Of) != restored.Aside.end();
            if (!isKnown && !past.Of.IsNone()) restored.Aside.push_back({past.Of, Value()});
        }
    }
}
