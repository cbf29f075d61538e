#include "ui/settings/CloudCopyOffer.h"

#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
std::optional<CloudSave::Stored> found;

class CloudCopyFetcher : public Component {
    void OnStart() override {
        if (DamagedRecords::HavePlayers() && !hasCome) Fetch();
    }

    static Task<> Fetch() {
        if (co_await Account::Reach()) found = co_await CloudSave::Download();
        hasCome |= found.has_value();
    }

    static inline bool hasCome = false;  // since the game began
};
COMPONENT(CloudCopyFetcher)
}  // namespace

bool CloudCopyOffer::IsDue() { return found && DamagedRecords::HavePlayers(); }

void CloudCopyOffer::Open() {
    UICloudSaveConflict::Offer(std::move(*found));
    found.reset();
}
