#include "save/storage/CloudCopy.h"

#include <algorithm>
#include <set>

#include "framework/storage/JsonSerializer.h"
#include "save/DatasaveManager.h"
#include "save/RecordList.h"
#include "save/events/Turns.h"
#include "save/storage/DamagedRecords.h"
#include "save/storage/Recovery.h"
#include "save/store/Purchases.h"
#include "save/store/TurnChange.h"

namespace {
// All payments that an event's record knows, whichever turn they belong to.
std::set<std::string> PaidForEvents() {
    std::set<std::string> known;
    for (auto& [event, shelf] : Save::Turns.Of) {
        for (const Payment& payment : shelf.Paid) known.insert(payment.Transaction);
        for (const PutAside& aside : shelf.Aside)
            for (const Payment& payment : aside.Paid) known.insert(payment.Transaction);
    }
    return known;
}
}  // namespace

namespace DatasaveManager {

UserDataCloud NewUserDataCloud() {
    Turns::Follow();  // the time or the dates may have been learnt just now
    UserDataCloud copy;
    for (auto& record : AllRecords())
        if (!record.Cloud.empty()) copy[record.Cloud] = JsonSerializer().Serialize(record.Write());
    return copy;
}

bool OverwriteCurrentUserData(const UserDataCloud& copy) {
    std::vector<std::pair<const StoredRecord*, Value>> read;
    for (auto& record : AllRecords()) {
        auto member = copy.find(record.Cloud);
        if (record.Cloud.empty() || member == copy.end() || member->second.empty()) continue;
        auto members = JsonSerializer().Deserialize(member->second);
        if (!members || !record.Fits(*members)) return false;
        read.emplace_back(&record, std::move(*members));
    }
    for (auto& [record, members] : read) {
        record->Renew();
        record->Read(members);
    }
    const std::set<std::string> known = PaidForEvents();
    DamagedRecords::Forget();
    Repair();
    Purchases::GiveAgain();
    const UserDataCloud asTaken = NewUserDataCloud();
    Recovery::WhatWasPaid();
    // Something has come along from what was here. A pass for a turn that has begun since came as that was opened.
    bool hasPass = !std::ranges::includes(known, PaidForEvents());
    if (hasPass || NewUserDataCloud() != asTaken) On::GivenAgain.Post();
    Save();  // the run as well: it belongs to this progress, not to the one that was here
    return true;
}

}  // namespace DatasaveManager
