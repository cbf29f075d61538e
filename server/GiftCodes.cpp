// Redeems gift codes. Each player can use a code once, and can enter only a few wrong codes per hour.
//
// The table `gifted` contains who has used each code: an account, a device, a saved game or a request. The text before
// each ID distinguishes them, such as "account 123".
#include "server/GiftCodes.h"

#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
// Many players can share an address, for example in a school. So an address has higher limits than an account.
constexpr int LimitFactorForNewAccounts = 10;  // for all new accounts of an address together
constexpr int LimitFactorForAddress = 100;     // for all accounts of an address together

// Returns the ID that all repetitions of a request have in common, or an empty string if the request has none.
std::string GetRequestId(const ApiCall& call) {
    const std::string claim = call.GetText("Claim");
    return claim.empty() ? "" : "claim " + Keys::HashSecret(claim);
}
}  // namespace

GiftCodes::GiftCodes(Database& database, const ServerSettings& settings)
    : database(database),
      accountLimit(settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      newAccountLimit(LimitFactorForNewAccounts * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)),
      addressLimit(LimitFactorForAddress * settings.MaxFailedCodesPerHour, TimeSpan::FromHours(1)) {}

// Returns false if the code exists. RETURNING makes an INSERT statement return a row only if it has added one.
bool GiftCodes::AddCode(const GiftCode& gift) {
    const Value uses = gift.Uses ? Value(*gift.Uses) : Value();
    const Value expiryTicks = gift.ExpiresAt ? Value(gift.ExpiresAt->Ticks) : Value();
    return HasRow(database, "INSERT OR IGNORE INTO gifts VALUES (?, ?, ?, ?) RETURNING Code",
                  {gift.Code, gift.Value, uses, expiryTicks});
}

// Whether the caller may try a code. Limits the wrong codes of each account and of each address, because players can
// create any number of accounts.
bool GiftCodes::CanTryCode(const ApiCall& call) {
    const bool isWithinLimits =
        accountLimit.IsAllowed(call.Account, call.Now) && addressLimit.IsAllowed(call.Sender, call.Now);
    if (!isWithinLimits) return false;
    return !IsNewAccount(call) || newAccountLimit.IsAllowed(call.Sender, call.Now);
}

void GiftCodes::CountFailedAttempt(const ApiCall& call) {
    accountLimit.Consume(call.Account);
    addressLimit.Consume(call.Sender);
    if (IsNewAccount(call)) newAccountLimit.Consume(call.Sender);
}

bool GiftCodes::IsNewAccount(const ApiCall& call) {
    const DateTime yesterday = call.Now.AddDays(-1);
    const bool isOldAccount =
        HasRow(database, "SELECT 1 FROM accounts WHERE Id = ? AND CreatedAt <= ?", {call.Account, ToText(yesterday)});
    return !isOldAccount;
}

void GiftCodes::RecordUse(const std::string& userId, const std::string& code) {
    const bool isFirstUse =
        HasRow(database, "INSERT OR IGNORE INTO gifted VALUES (?, ?) RETURNING Code", {code, userId});
    if (!isFirstUse) throw ApiError{HttpStatus::GiftUsed};
}

void GiftCodes::RecordUseByCaller(const ApiCall& call, const std::string& code) {
    RecordUse("account " + call.Account, code);
    RecordUse("device " + call.Device, code);
    RecordUse("progress " + call.GetRequiredText("Progress"), code);
}

Value GiftCodes::RedeemCode(const ApiCall& call) {
    const std::string code = GetExistingCode(call);
    const std::string requestId = GetRequestId(call);
    const Value previousResponse = FindPreviousResponse(code, requestId);
    if (!previousResponse.IsNull()) return previousResponse;
    // If one of the following steps throws ApiError, the server rolls back the changes of the steps before it.
    RecordUseByCaller(call, code);
    const Value gift = DeductUseAndReadGift(call, code);
    if (!requestId.empty()) RecordUse(requestId, code);  // so that a repeated request gets the same response
    return gift;
}

std::string GiftCodes::GetExistingCode(const ApiCall& call) {
    const std::string enteredCode = call.GetRequiredText("Id");
    if (!CanTryCode(call)) throw ApiError{HttpStatus::TooOften};
    const Value existingCode =
        database.QueryFirst("SELECT Code FROM gifts WHERE Code = ? COLLATE NOCASE", {enteredCode});
    if (existingCode.IsNull()) {
        CountFailedAttempt(call);
        throw ApiError{HttpStatus::GiftUnknown};
    }
    return existingCode.FindMember("Code")->ToText();
}

Value GiftCodes::FindPreviousResponse(const std::string& code, const std::string& requestId) {
    return database.QueryFirst(R"(SELECT Code AS Id, Code AS Name, Value FROM gifts
        WHERE Code = ?1 AND EXISTS (SELECT 1 FROM gifted WHERE Code = ?1 AND Who = ?2))",
                               {code, requestId});
}

Value GiftCodes::DeductUseAndReadGift(const ApiCall& call, const std::string& code) {
    const Value gift = database.QueryFirst(R"(UPDATE gifts SET UsesLeft = UsesLeft - 1
        WHERE Code = ? AND (UsesLeft IS NULL OR UsesLeft > 0) AND (ExpiresAt IS NULL OR ExpiresAt > ?)
        RETURNING Code AS Id, Code AS Name, Value)",
                                           {code, call.Now.Ticks});
    if (gift.IsNull()) throw ApiError{HttpStatus::GiftExpired};
    return gift;
}

// Redeems the code to find out whether this is possible. Then undoes all changes. If RedeemCode() throws, the server
// rolls back the whole call, which also ends the savepoint.
Value GiftCodes::PreviewCode(const ApiCall& call) {
    database.Query("SAVEPOINT preview");
    Value response = RedeemCode(call);
    database.Query("ROLLBACK TO preview");
    database.Query("RELEASE preview");
    return response;
}
