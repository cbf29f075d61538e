// Players can create any number of accounts. So besides the wrong codes of each account, the server also limits those
// of each network address, and those of all new accounts of an address together.
#include "server/GiftCodeAttempts.h"

#include "server/ServerDatabase.h"

namespace {
// Many players can share an address, for example in a school. So an address has higher limits than an account.
constexpr int LimitFactorForNewAccounts = 10;
constexpr int LimitFactorForAddress = 100;
}  // namespace

GiftCodeAttempts::GiftCodeAttempts(Database& database, const ServerSettings& settings)
    : database(database),
      accountLimit(settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      newAccountLimit(LimitFactorForNewAccounts * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      addressLimit(LimitFactorForAddress * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)) {}

bool GiftCodeAttempts::AreAllowed(const ApiCall& call) {
    const bool isWithinLimits =
        accountLimit.IsAllowed(call.Account, call.Now) && addressLimit.IsAllowed(call.Sender, call.Now);
    if (!isWithinLimits) return false;
    return !IsNewAccount(call) || newAccountLimit.IsAllowed(call.Sender, call.Now);
}

void GiftCodeAttempts::CountFailure(const ApiCall& call) {
    accountLimit.Consume(call.Account);
    addressLimit.Consume(call.Sender);
    if (IsNewAccount(call)) newAccountLimit.Consume(call.Sender);
}

bool GiftCodeAttempts::IsNewAccount(const ApiCall& call) {
    const DateTime yesterday = call.Now.AddDays(-1);
    const bool isOldAccount =
        HasRow(database, "SELECT 1 FROM accounts WHERE Id = ? AND CreatedAt <= ?", {call.Account, ToText(yesterday)});
    return !isOldAccount;
}
