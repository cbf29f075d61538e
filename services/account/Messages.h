#pragma once
#include "engine/base/DateTime.h"
#include "framework/MessageBus.h"
#include "services/account/UserInfo.h"

// What the game's message bus tells of the account, as soon as it is so:
//
//     Game().GetService<IMessageBusService>()->Register<SignedInMessage>([](auto& message) { … }, &Owner());

// The device belongs to an account now, or to another one.
struct SignedInMessage {
    ::UserInfo UserInfo;
};
struct SignedOutMessage {};
struct DeletedAccountMessage {};
struct AuthProviderLinkedMessage {
    AuthProvider Provider = AuthProvider::Device;
};
struct AuthProviderUnlinkedMessage {
    AuthProvider Provider = AuthProvider::Device;
};

// What the server has answered about the account and its cloud copy.
struct ReadedSaveVersionMessage : AccountIds {
    std::string UserName, UserAvatar;
    int Ban = 0, SaveVersion = 0;
};
struct UpdatedUserMetadataMessage : AccountIds {
    std::string Name, Avatar;
    int Ban = 0, SaveVersion = 0;
    DateTime UpdatedAt;
};
struct ReadedUserMetadataMessage : AccountIds {
    std::string Name, Avatar, Metadata;
    int Ban = 0, SaveVersion = 0;
    std::string AppVersion;
    DateTime CreatedAt, UpdatedAt;
};

template <class M>
void DispatchAccountMessage(const M& message) {
    if (auto* bus = Game().GetService<IMessageBusService>()) bus->Dispatch(message);
}

// For screens that show something of the account: calls this after each of these messages, until the screen is
// destroyed.
template <class... M>
void SubscribeToMessages(const Object& screen, const std::function<void()>& callback) {
    if (auto* bus = Game().GetService<IMessageBusService>())
        (bus->Register<M>([callback](const M&) { callback(); }, &screen), ...);
}
