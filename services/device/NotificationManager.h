#pragma once

namespace NotificationManager {

// Prepares the daily reminder, for the next time that it is 20:00. Nothing is scheduled: it is only noted in the
// journal.
void Alert();

}  // namespace NotificationManager
