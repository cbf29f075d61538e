#pragma once

namespace NotificationManager {

// Writes a daily reminder for 20:00 UTC to the journal. The game does not schedule real notifications.
void Alert();

}  // namespace NotificationManager
