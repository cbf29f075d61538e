#pragma once
#include "framework/MessageBus.h"
#include "services/account/CloudSaveInfo.h"

// Messages about the player's account on the game's message bus:
//
//     Game().GetService<IMessageBusService>()->Register<SignedInMessage>([](auto& message) { … }, &Owner());

// The player has signed in, or has switched to another account.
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

// Sent when the server has returned the account and its cloud save.
struct ReadedSaveVersionMessage : SaveVersionInfo {};
struct UpdatedUserMetadataMessage : CloudSaveInfo {};
struct ReadedUserMetadataMessage : CloudSaveContent {};

template <class M>
void DispatchAccountMessage(const M& message) {
    if (auto* bus = Game().GetService<IMessageBusService>()) bus->Dispatch(message);
}

// Calls `callback` after each message of these types, until `screen` is destroyed. For screens that show account data.
template <class... M>
void SubscribeToAccountMessages(const Object& screen, const std::function<void()>& callback) {
    if (auto* bus = Game().GetService<IMessageBusService>())
        (bus->Register<M>([callback](const M&) { callback(); }, &screen), ...);
}
