#include "server/Accounts.h"

#include "engine/base/Utf8.h"
#include "server/AuthProvider.h"
#include "server/Keys.h"

namespace {
constexpr size_t IdBytes = 12, MarkBytes = 12, TokenBytes = 32;
constexpr size_t MaxUrlLength = 2048, MaxTokenLength = 4096;

// The database column and the queries for the identities of one sign-in provider.
struct ProviderColumn {
    AuthProvider Provider;
    const char *Column, *FindOwner, *Set;
};
const ProviderColumn ProviderColumns[] = {
    {AuthProvider::Google, "GoogleId", "SELECT Id FROM accounts WHERE GoogleId = ?",
     "UPDATE accounts SET GoogleId = ? WHERE Id = ?"},
    {AuthProvider::Apple, "AppleId", "SELECT Id FROM accounts WHERE AppleId = ?",
     "UPDATE accounts SET AppleId = ? WHERE Id = ?"},
    {AuthProvider::Facebook, "FacebookId", "SELECT Id FROM accounts WHERE FacebookId = ?",
     "UPDATE accounts SET FacebookId = ? WHERE Id = ?"},
};

const ProviderColumn& GetProviderColumn(const ApiCall& call) {
    AuthProvider provider = ToAuthenticationProvider(call.GetRequiredText("ProviderId"));
    for (auto& column : ProviderColumns)
        if (column.Provider == provider) return column;
    throw ApiError{HttpStatus::BadRequest};
}

// Returns the player's name without characters that could harm other players who see it.
std::string GetSafeName(const ApiCall& call, const char* member) {
    return SanitizeUserText(call.GetText(member), Accounts::MaxNameLength);
}
std::string GetSafeAvatarUrl(const ApiCall& call, const char* member) {
    std::string address = call.GetText(member, MaxUrlLength);
    return address.starts_with("https://") ? address : "";
}

// Returns the text of a cell, or an empty text if the row does not exist or the cell is null.
std::string GetCellText(const Value& row, const char* column) {
    const Value* cell = row.FindMember(column);
    return cell && !cell->IsNull() ? cell->ToText() : "";
}
}  // namespace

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
    return !database.QueryFirst("SELECT 1 FROM accounts WHERE Id = ? AND Ban = 1", {accountId}).IsNull();
}

Value Accounts::SignIn(const ApiCall& call) {
    std::string device = Keys::HashSecret(call.GetRequiredText("Id"));
    const Value* signedOut = call.Body.FindMember("SignedOut");
    bool hasSignedOut = signedOut && *signedOut == Value(true);
    Value row =
        database.QueryFirst("SELECT Account FROM devices JOIN accounts ON Id = Account WHERE Device = ?", {device});
    std::string currentAccount = GetCellText(row, "Account");
    bool keepsAccount = !currentAccount.empty() && !hasSignedOut;
    std::string account = keepsAccount ? currentAccount : PopPreviousAccount(device).value_or(currentAccount);
    bool needsNewAccount = account.empty() || (hasSignedOut && HasLinkedIdentity(account));
    if (needsNewAccount) account = CreateAccount(call, device, account);

    Value response = ReadAccountColumns(account, {"Name", "Avatar", "Ban"});
    response.SetMember("Token", AssignDeviceToAccount(device, account));
    return response;
}

Value Accounts::LinkIdentity(const ApiCall& call) {
    const ProviderColumn& column = GetProviderColumn(call);
    std::string userId = call.GetRequiredText("UserId");
    std::string name = GetSafeName(call, "UserName");
    std::string avatar = GetSafeAvatarUrl(call, "UserAvatar");
    bool isTestUser =
        Keys::EqualsInConstantTime(call.GetText("IdToken", MaxTokenLength), MakeTestUserToken(column.Provider, userId));
    if (!isTestUser || !settings.AcceptsTestUsers) throw ApiError{HttpStatus::Unauthorized};

    std::string account = GetCellText(database.QueryFirst(column.FindOwner, {userId}), "Id");
    if (account.empty()) {
        bool hasOtherIdentity = !GetCellText(ReadAccountColumns(call.Account, {}), column.Column).empty();
        account = hasOtherIdentity ? CreateAccount(call, call.Device, call.Account) : call.Account;
        database.Query(column.Set, {userId, account});
        database.Query("UPDATE accounts SET Name = ?, Avatar = ? WHERE Id = ? AND Name = ''", {name, avatar, account});
    }
    if (account != call.Account)
        database.Query("INSERT OR IGNORE INTO homes VALUES (?, ?)", {call.Device, call.Account});
    Value response = ReadAccountColumns(account, {"UserName", "UserAvatar"});
    response.SetMember("Token", AssignDeviceToAccount(call.Device, account));
    return response;
}

Value Accounts::UnlinkIdentity(const ApiCall& call) {
    database.Query(GetProviderColumn(call).Set, {Value(), call.Account});
    return ReadAccountColumns(call.Account, {});
}

Value Accounts::UpdateAccount(const ApiCall& call) {
    if (call.HasMember("Name"))
        database.Query("UPDATE accounts SET Name = ? WHERE Id = ?", {GetSafeName(call, "Name"), call.Account});
    if (call.HasMember("Avatar"))
        database.Query("UPDATE accounts SET Avatar = ? WHERE Id = ?", {GetSafeAvatarUrl(call, "Avatar"), call.Account});
    if (call.HasMember("AppVersion"))
        database.Query("UPDATE accounts SET AppVersion = ? WHERE Id = ?", {call.GetText("AppVersion"), call.Account});
    if (call.HasMember("Metadata")) StoreCloudSave(call);
    return ReadAccountColumns(call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "UpdatedAt"});
}

Value Accounts::ReadAccount(const ApiCall& call) {
    Value response = ReadAccountColumns(
        call.Account, {"Name", "Avatar", "Ban", "SaveVersion", "SaveMark", "AppVersion", "CreatedAt", "UpdatedAt"});
    Value cloudSave = database.QueryFirst("SELECT Metadata FROM accounts WHERE Id = ?", {call.Account});
    response.SetMember("Metadata", GetCellText(cloudSave, "Metadata"));
    return response;
}

Value Accounts::ReadCloudSaveVersion(const ApiCall& call) {
    return ReadAccountColumns(call.Account, {"UserName", "UserAvatar", "Ban", "SaveVersion", "SaveMark"});
}

Value Accounts::DeleteAccount(const ApiCall& call) {
    if (IsBanned(call.Account))
        database.Query("INSERT OR IGNORE INTO banned_devices SELECT Device FROM devices WHERE Account = ?",
                       {call.Account});
    database.Query("DELETE FROM accounts WHERE Id = ?", {call.Account});
    return Value::Map();
}

std::optional<std::string> Accounts::PopPreviousAccount(const std::string& deviceId) {
    Value previous =
        database.QueryFirst("SELECT Account FROM homes JOIN accounts ON Id = Account WHERE Device = ?", {deviceId});
    database.Query("DELETE FROM homes WHERE Device = ?", {deviceId});
    if (previous.IsNull()) return {};
    return GetCellText(previous, "Account");
}

bool Accounts::HasLinkedIdentity(const std::string& accountId) {
    Value ids = ReadAccountColumns(accountId, {});
    return std::ranges::any_of(ProviderColumns, [&](auto& column) { return !GetCellText(ids, column.Column).empty(); });
}

std::string Accounts::CreateAccount(const ApiCall& call, const std::string& deviceId,
                                    const std::string& previousAccountId) {
    constexpr int64_t AccountBytes = 1024;
    ReserveDiskSpace(call, AccountBytes);
    std::string account = Keys::MakeRandomId(IdBytes);
    bool isBanned = IsBanned(previousAccountId) ||
                    !database.QueryFirst("SELECT 1 FROM banned_devices WHERE Device = ?", {deviceId}).IsNull();
    database.Query("INSERT INTO accounts (Id, AppVersion, CreatedAt, UpdatedAt, Ban) VALUES (?1, ?2, ?3, ?3, ?4)",
                   {account, call.GetText("AppVersion"), ToText(call.Now), int(isBanned)});
    return account;
}

void Accounts::StoreCloudSave(const ApiCall& call) {
    std::string cloudSave = call.GetRequiredText("Metadata", MaxCloudSaveSize);
    Value stored = database.QueryFirst(R"(SELECT SaveMark, LENGTH(CAST(Metadata AS BLOB)) AS Bytes
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                       {call.Account});
    std::string revision = GetCellText(stored, "SaveMark");
    if (!revision.empty() && call.GetText("Replaces") != revision) throw ApiError{HttpStatus::Conflict};

    int64_t storedSize = 0;
    stored.FindMember("Bytes")->ToInteger(storedSize);
    ReserveDiskSpace(call, int64_t(cloudSave.size()) - storedSize);
    database.Query("UPDATE accounts SET Metadata = ?, SaveVersion = SaveVersion + 1, UpdatedAt = ? WHERE Id = ?",
                   {cloudSave, ToText(call.Now), call.Account});
    std::string newRevision =
        call.HasMember("SaveMark") ? call.GetRequiredText("SaveMark") : Keys::MakeRandomId(MarkBytes);
    database.Query("REPLACE INTO marks VALUES (?, ?)", {call.Account, newRevision});
}

void Accounts::ReserveDiskSpace(const ApiCall& call, int64_t bytes) {
    if (bytes <= 0) return;
    if (!diskQuota.IsAllowed(call.Sender, call.Now, bytes)) throw ApiError{HttpStatus::TooOften};
    diskQuota.Consume(call.Sender, bytes);
}

std::string Accounts::AssignDeviceToAccount(const std::string& deviceId, const std::string& accountId) {
    std::string previousAccount =
        GetCellText(database.QueryFirst("SELECT Account FROM devices WHERE Device = ?", {deviceId}), "Account");
    std::string token = Keys::MakeRandomId(TokenBytes);
    database.Query("REPLACE INTO devices VALUES (?, ?, ?)", {deviceId, accountId, Keys::HashSecret(token)});
    bool hasNoDevice = database.QueryFirst("SELECT 1 FROM devices WHERE Account = ?", {previousAccount}).IsNull();
    if (hasNoDevice) database.Query("DELETE FROM scores WHERE Account = ?", {previousAccount});
    return token;
}

Value Accounts::ReadAccountColumns(const std::string& accountId, std::initializer_list<const char*> columnNames) {
    Value row = database.QueryFirst(R"(SELECT GoogleId, AppleId, FacebookId, Name, Avatar, Name AS UserName,
        Avatar AS UserAvatar, Ban, SaveVersion, IFNULL(SaveMark, '') AS SaveMark, AppVersion, CreatedAt, UpdatedAt
        FROM accounts LEFT JOIN marks ON Account = Id WHERE Id = ?)",
                                    {accountId});
    Value response;
    response.SetMember("Id", accountId);
    for (auto& column : ProviderColumns) response.SetMember(column.Column, GetCellText(row, column.Column));
    for (const char* member : columnNames) response.SetMember(member, *row.FindMember(member));
    return response;
}
