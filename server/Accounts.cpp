#include "server/Accounts.h"

#include "engine/base/Utf8.h"
#include "server/AuthProvider.h"
#include "server/Keys.h"
#include "server/ServerDatabase.h"

namespace {
constexpr size_t AccountIdBytes = 12;
constexpr size_t RevisionIdBytes = 12;
constexpr size_t TokenBytes = 32;
constexpr size_t MaxUrlLength = 2048;
constexpr size_t MaxTokenLength = 4096;

// A sign-in provider, the database column with the user IDs of its players, and the queries for this column.
struct IdentityProvider {
    AuthProvider Type;
    const char* ColumnName;
    const char* FindAccountQuery;
    const char* SetIdentityQuery;
};
const IdentityProvider IdentityProviders[] = {
    {AuthProvider::Google, "GoogleId", "SELECT Id FROM accounts WHERE GoogleId = ?",
     "UPDATE accounts SET GoogleId = ? WHERE Id = ?"},
    {AuthProvider::Apple, "AppleId", "SELECT Id FROM accounts WHERE AppleId = ?",
     "UPDATE accounts SET AppleId = ? WHERE Id = ?"},
    {AuthProvider::Facebook, "FacebookId", "SELECT Id FROM accounts WHERE FacebookId = ?",
     "UPDATE accounts SET FacebookId = ? WHERE Id = ?"},
};

const IdentityProvider& GetIdentityProvider(const ApiCall& call) {
    const AuthProvider providerType = ToAuthenticationProvider(call.GetRequiredText("ProviderId"));
    for (const IdentityProvider& provider : IdentityProviders)
        if (provider.Type == providerType) return provider;
    throw ApiError{HttpStatus::BadRequest};
}

// Returns all columns that responses can contain. Some responses contain the name and the avatar as "UserName" and
// "UserAvatar".
const char* const ReadAccountQuery = R"(SELECT GoogleId, AppleId, FacebookId,
    Name, Avatar, Name AS UserName, Avatar AS UserAvatar,
    Ban, SaveVersion, IFNULL(SaveMark, '') AS SaveMark, AppVersion, CreatedAt, UpdatedAt
    FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)";

// Returns the player's name without characters that could harm other players who see it.
std::string GetSafeName(const ApiCall& call, const char* memberName) {
    return SanitizeUserText(call.GetText(memberName), Accounts::MaxNameLength);
}
std::string GetSafeAvatarUrl(const ApiCall& call, const char* memberName) {
    const std::string url = call.GetText(memberName, MaxUrlLength);
    return url.starts_with("https://") ? url : "";
}

// Whether the player has signed out on this device.
bool HasSignedOut(const ApiCall& call) {
    const Value* signedOut = call.Body.FindMember("SignedOut");
    return signedOut && *signedOut == Value(true);
}

// Returns the revision ID of the cloud save that the caller wants to replace, or an empty string.
std::string GetReplacedRevisionId(const ApiCall& call) { return call.GetText("Replaces"); }

bool HasTestUserToken(const ApiCall& call, AuthProvider provider, const std::string& userId) {
    return Keys::EqualsInConstantTime(call.GetText("IdToken", MaxTokenLength), MakeTestUserToken(provider, userId));
}

// Returns the text of a cell, or an empty string if the row does not exist or the cell is null.
std::string GetCellText(const Value& row, const char* columnName) {
    const Value* cell = row.FindMember(columnName);
    return cell && !cell->IsNull() ? cell->ToText() : "";
}

int64_t GetCellNumber(const Value& row, const char* columnName) {
    return row.FindMember(columnName)->ToInteger().value_or(0);
}
}  // namespace

struct Accounts::Identity {
    explicit Identity(const ApiCall& call)
        : Provider(GetIdentityProvider(call)),
          UserId(call.GetRequiredText("UserId")),
          UserName(GetSafeName(call, "UserName")),
          AvatarUrl(GetSafeAvatarUrl(call, "UserAvatar")) {}

    const IdentityProvider& Provider;
    std::string UserId;
    std::string UserName;
    std::string AvatarUrl;
};

Accounts::Accounts(Database& database, const ServerSettings& settings)
    : database(database), settings(settings), diskQuota(settings.MaxBytesPerDay, TimeSpan::FromDays(1)) {}

std::string Accounts::GetDeviceByToken(const std::string& accountId, const std::string& token) {
    // Compares only hashes, so that response times reveal nothing about the token. The join excludes devices whose
    // account was deleted manually.
    Value row =
        database.QueryFirst("SELECT Device FROM devices JOIN accounts ON Id = Account WHERE Token = ? AND Account = ?",
                            {Keys::HashSecret(token), accountId});
    if (row.IsNull()) throw ApiError{HttpStatus::Forbidden};
    return GetCellText(row, "Device");
}

bool Accounts::IsBanned(const std::string& accountId) {
    return HasRow(database, "SELECT 1 FROM accounts WHERE Id = ? AND Ban = 1", {accountId});
}

Value Accounts::SignIn(const ApiCall& call) {
    const std::string deviceId = Keys::HashSecret(call.GetRequiredText("Id"));
    const std::string accountId = GetAccountAfterSignIn(call, deviceId);
    Value response = ReadAccountWithIdentities(accountId, {"Name", "Avatar", "Ban"});
    response.SetMember("Token", AssignDeviceAndCreateToken(deviceId, accountId));
    return response;
}

std::string Accounts::GetAccountAfterSignIn(const ApiCall& call, const std::string& deviceId) {
    const std::string currentAccountId = FindAccountOfDevice(deviceId);
    if (HasSignedOut(call)) return GetAccountAfterSignOut(call, deviceId, currentAccountId);
    if (!currentAccountId.empty()) return currentAccountId;
    const std::string previousAccountId = ReadAndDeletePreviousAccount(deviceId);
    return previousAccountId.empty() ? CreateAccount(call, deviceId) : previousAccountId;
}

std::string Accounts::FindAccountOfDevice(const std::string& deviceId) {
    const Value device =
        database.QueryFirst("SELECT Account FROM devices JOIN accounts ON Id = Account WHERE Device = ?", {deviceId});
    return GetCellText(device, "Account");
}

std::string Accounts::GetAccountAfterSignOut(const ApiCall& call, const std::string& deviceId,
                                             const std::string& currentAccountId) {
    const std::string previousAccountId = ReadAndDeletePreviousAccount(deviceId);
    const std::string& nextAccountId = previousAccountId.empty() ? currentAccountId : previousAccountId;
    // Players can return to a linked account only by signing in with its identity.
    const bool needsNewAccount = nextAccountId.empty() || HasLinkedIdentity(nextAccountId);
    return needsNewAccount ? CreateAccount(call, deviceId, nextAccountId) : nextAccountId;
}

// The providers are simulated, so only test users can prove their identity.
void Accounts::VerifyIdentity(const ApiCall& call, const Identity& identity) {
    const bool isVerifiedTestUser = HasTestUserToken(call, identity.Provider.Type, identity.UserId);
    if (!isVerifiedTestUser || !settings.AcceptsTestUsers) throw ApiError{HttpStatus::Unauthorized};
}

std::string Accounts::FindAccountOfIdentity(const Identity& identity) {
    const Value account = database.QueryFirst(identity.Provider.FindAccountQuery, {identity.UserId});
    return GetCellText(account, "Id");
}

std::string Accounts::GetAccountForNewIdentity(const ApiCall& call, const Identity& identity) {
    const std::string& currentAccountId = call.Account;
    const Value currentAccount = ReadAccountWithIdentities(currentAccountId);
    const bool belongsToOtherUser = !GetCellText(currentAccount, identity.Provider.ColumnName).empty();
    return belongsToOtherUser ? CreateAccount(call, call.Device, currentAccountId) : currentAccountId;
}

std::string Accounts::LinkNewIdentityAndGetAccount(const ApiCall& call, const Identity& identity) {
    const std::string accountId = GetAccountForNewIdentity(call, identity);
    database.Query(identity.Provider.SetIdentityQuery, {identity.UserId, accountId});
    database.Query("UPDATE accounts SET Name = ?, Avatar = ? WHERE Id = ? AND Name = ''",
                   {identity.UserName, identity.AvatarUrl, accountId});
    return accountId;
}

Value Accounts::LinkIdentity(const ApiCall& call) {
    const Identity identity(call);
    VerifyIdentity(call, identity);
    const std::string linkedAccountId = FindAccountOfIdentity(identity);
    const std::string newAccountId =
        linkedAccountId.empty() ? LinkNewIdentityAndGetAccount(call, identity) : linkedAccountId;
    const bool hasAccountChanged = newAccountId != call.Account;
    if (hasAccountChanged) StorePreviousAccount(call.Device, call.Account);
    Value response = ReadAccountWithIdentities(newAccountId, {"UserName", "UserAvatar"});
    response.SetMember("Token", AssignDeviceAndCreateToken(call.Device, newAccountId));
    return response;
}

Value Accounts::UnlinkIdentity(const ApiCall& call) {
    const Value noIdentity;
    database.Query(GetIdentityProvider(call).SetIdentityQuery, {noIdentity, call.Account});
    return ReadAccountWithIdentities(call.Account);
}

Value Accounts::UpdateAccount(const ApiCall& call) {
    if (call.HasMember("Name"))
        database.Query("UPDATE accounts SET Name = ? WHERE Id = ?", {GetSafeName(call, "Name"), call.Account});
    if (call.HasMember("Avatar"))
        database.Query("UPDATE accounts SET Avatar = ? WHERE Id = ?", {GetSafeAvatarUrl(call, "Avatar"), call.Account});
    if (call.HasMember("AppVersion"))
        database.Query("UPDATE accounts SET AppVersion = ? WHERE Id = ?", {call.GetText("AppVersion"), call.Account});
    if (call.HasMember("Metadata")) StoreCloudSave(call);
    return ReadAccountWithIdentities(call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "UpdatedAt"});
}

Value Accounts::ReadAccount(const ApiCall& call) {
    Value response = ReadAccountWithIdentities(
        call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "AppVersion", "CreatedAt", "UpdatedAt"});
    Value cloudSave = database.QueryFirst("SELECT Metadata FROM accounts WHERE Id = ?", {call.Account});
    response.SetMember("Metadata", GetCellText(cloudSave, "Metadata"));
    return response;
}

Value Accounts::ReadCloudSaveVersion(const ApiCall& call) {
    return ReadAccountWithIdentities(call.Account, {"UserName", "UserAvatar", "Ban", "SaveVersion", "SaveMark"});
}

Value Accounts::DeleteAccount(const ApiCall& call) {
    if (IsBanned(call.Account))
        database.Query("INSERT OR IGNORE INTO banned_devices SELECT Device FROM devices WHERE Account = ?",
                       {call.Account});
    database.Query("DELETE FROM accounts WHERE Id = ?", {call.Account});
    return Value::Map();
}

void Accounts::StorePreviousAccount(const std::string& deviceId, const std::string& accountId) {
    database.Query("INSERT OR IGNORE INTO homes VALUES (?, ?)", {deviceId, accountId});
}

std::string Accounts::ReadAndDeletePreviousAccount(const std::string& deviceId) {
    const Value previousAccount =
        database.QueryFirst("SELECT Account FROM homes JOIN accounts ON Id = Account WHERE Device = ?", {deviceId});
    database.Query("DELETE FROM homes WHERE Device = ?", {deviceId});
    return GetCellText(previousAccount, "Account");
}

bool Accounts::HasLinkedIdentity(const std::string& accountId) {
    const Value account = ReadAccountWithIdentities(accountId);
    for (const IdentityProvider& provider : IdentityProviders)
        if (!GetCellText(account, provider.ColumnName).empty()) return true;
    return false;
}

std::string Accounts::CreateAccount(const ApiCall& call, const std::string& deviceId,
                                    const std::string& previousAccountId) {
    constexpr int64_t accountSize = 1024;  // bytes
    ReserveDiskSpace(call, accountSize);
    const std::string accountId = Keys::MakeRandomId(AccountIdBytes);
    const bool isBanned =
        IsBanned(previousAccountId) || HasRow(database, "SELECT 1 FROM banned_devices WHERE Device = ?", {deviceId});
    database.Query("INSERT INTO accounts (Id, AppVersion, CreatedAt, UpdatedAt, Ban) VALUES (?1, ?2, ?3, ?3, ?4)",
                   {accountId, call.GetText("AppVersion"), ToText(call.Now), int(isBanned)});
    return accountId;
}

Accounts::StoredCloudSave Accounts::ReadStoredCloudSave(const std::string& accountId) {
    const Value row = database.QueryFirst(R"(SELECT SaveMark, LENGTH(CAST(Metadata AS BLOB)) AS Size
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                          {accountId});
    return {.RevisionId = GetCellText(row, "SaveMark"), .Size = GetCellNumber(row, "Size")};
}

void Accounts::StoreCloudSave(const ApiCall& call) {
    const std::string newCloudSave = call.GetRequiredText("Metadata", MaxCloudSaveSize);
    const StoredCloudSave storedSave = ReadStoredCloudSave(call.Account);
    const bool canReplace = storedSave.RevisionId.empty() || storedSave.RevisionId == GetReplacedRevisionId(call);
    if (!canReplace) throw ApiError{HttpStatus::Conflict};
    ReserveDiskSpace(call, int64_t(newCloudSave.size()) - storedSave.Size);
    WriteCloudSave(call, newCloudSave);
}

void Accounts::WriteCloudSave(const ApiCall& call, const std::string& cloudSave) {
    database.Query("UPDATE accounts SET Metadata = ?, SaveVersion = SaveVersion + 1, UpdatedAt = ? WHERE Id = ?",
                   {cloudSave, ToText(call.Now), call.Account});
    const std::string revisionId =
        call.HasMember("SaveMark") ? call.GetRequiredText("SaveMark") : Keys::MakeRandomId(RevisionIdBytes);
    database.Query("REPLACE INTO marks VALUES (?, ?)", {call.Account, revisionId});
}

void Accounts::ReserveDiskSpace(const ApiCall& call, int64_t bytes) {
    if (bytes <= 0) return;
    const bool isWithinQuota = diskQuota.IsAllowed(call.Sender, call.Now, bytes);
    if (!isWithinQuota) throw ApiError{HttpStatus::TooOften};
    diskQuota.Consume(call.Sender, bytes);
}

std::string Accounts::AssignDeviceAndCreateToken(const std::string& deviceId, const std::string& accountId) {
    const Value device = database.QueryFirst("SELECT Account FROM devices WHERE Device = ?", {deviceId});
    const std::string previousAccountId = GetCellText(device, "Account");
    const std::string token = Keys::MakeRandomId(TokenBytes);
    database.Query("REPLACE INTO devices VALUES (?, ?, ?)", {deviceId, accountId, Keys::HashSecret(token)});
    if (!previousAccountId.empty()) DeleteScoresOfUnusedAccount(previousAccountId);
    return token;
}

void Accounts::DeleteScoresOfUnusedAccount(const std::string& accountId) {
    const bool isInUse = HasRow(database, "SELECT 1 FROM devices WHERE Account = ?", {accountId});
    if (!isInUse) database.Query("DELETE FROM scores WHERE Account = ?", {accountId});
}

Value Accounts::ReadAccountWithIdentities(const std::string& accountId,
                                          std::initializer_list<const char*> additionalColumns) {
    const Value account = database.QueryFirst(ReadAccountQuery, {accountId});
    Value response;
    response.SetMember("Id", accountId);
    for (const IdentityProvider& provider : IdentityProviders)
        response.SetMember(provider.ColumnName, GetCellText(account, provider.ColumnName));
    for (const char* columnName : additionalColumns)
        if (const Value* cell = account.FindMember(columnName)) response.SetMember(columnName, *cell);
    return response;
}
