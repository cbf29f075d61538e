#include "ui/settings/CloudCopyOffer.h"

#include "framework/Settings.h"
#include "framework/storage/StoredList.h"
#include "save/Search.h"
#include "save/storage/DamagedRecords.h"
#include "services/account/Account.h"
#include "services/account/CloudMarks.h"
#include "ui/settings/UICloudSaveConflict.h"

namespace {
std::optional<CloudSave::Stored> found;
std::string account;  // whose copy that is

// The copies about which he has been asked. Each version of the game asks anew: it may read what the last one could
// not.
StoredList<std::string> Asked() { return StoredList<std::string>("CloudSave/Asked/" + Setting("Version")); }

bool hasCome = false;  // since the game began

Task<> Fetch() {
    if (!co_await Account::Reach()) co_return;
    std::string asking = Account::Id();  // he may leave it meanwhile
    found = co_await CloudSave::Download();
    account = asking;
    hasCome |= found.has_value();
}

// Who leaves the question open is not asked again about the same copy: he finds it in the settings. It can come up
// while the game starts or he fights: then the menu asks him later.
const Subscription heldUp = On::UploadHeldUp.Listen([](const std::string& mark) {
    bool isFound = found && found->Mark == mark;
    if (!isFound && !Holds(Asked().Read(), mark)) Fetch();
});

class CloudCopyFetcher : public Component {
    void OnStart() override {
        if (DamagedRecords::HavePlayers() && !hasCome) Fetch();
    }
};
COMPONENT(CloudCopyFetcher)
}  // namespace

// He may have decided in the settings meanwhile, or left the account.
bool CloudCopyOffer::IsDue() {
    return found && account == Account::Id() &&
           (DamagedRecords::HavePlayers() || !Holds(CloudMarks::Known(), found->Mark));
}

void CloudCopyOffer::Open() {
    std::vector<std::string> all = Asked().Read();
    if (AddOnce(all, found->Mark)) Asked().Write(all);
    UICloudSaveConflict::Offer(std::move(*found));
    found.reset();
}
