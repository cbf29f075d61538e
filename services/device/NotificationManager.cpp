/*
 * Works out when the daily reminder is next due and records it in the journal.
 */
#include "services/device/NotificationManager.h"

#include "engine/device/Language.h"
#include "framework/UnbiasedTime.h"
#include "services/analytics/Journal.h"

namespace {
constexpr int ReminderHour = 20;

void SendLocalNotification(const std::string& message, DateTime fireTime, TimeSpan repeat) {
    Journal::Write("Notifications", "remind",
                   {{"at", fireTime.ToString()}, {"everyDays", repeat.Days()}, {"message", message}});
}
}  // namespace

void NotificationManager::Alert() {
    DateTime now = UnbiasedTime::UtcNow();
    DateTime fireTime = now.Date().AddHours(ReminderHour);
    // Keeps the first reminder in the future: at 19:59 it is due today, at exactly 20:00 or later
    // it is due tomorrow.
    if (fireTime <= now) fireTime = fireTime.AddDays(1);
    SendLocalNotification(Tr("Notification_Msg"), fireTime, TimeSpan::FromDays(1));
}
