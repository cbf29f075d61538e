"""Writes the table of events, with the zone that unlocks each and its dates."""
from writers.sheets import write

# A new period starts every 14 days, so these events are always open. Day 1 is the first day of the player's event
# calendar, which the game restarts each month. The pizza event and Halloween get their dates from
# assets/remote-config.txt instead.
always = [list(range(1, 365, 14)), 14, "01/01/2000", "31/12/2999", 0]
# The period of 36,500 days never ends during the holiday. So Christmas ends on the same day for all players.
christmas = [[1], 36500, "08/12/2000", "06/01/2001", 1]
events = [("Pizza", 1, always), ("Christmas", 2, christmas), ("Halloween", 2, always), ("DailyBoss", 1, always),
          ("Titan", 3, always), ("NewHero", 2, always)]


def write_tables():
    write("EventMode", "EventId EventName ZoneUnlockRequire DaysOfGame Duration ActiveDate ExpiredDate IsHoliday",
          ([name, id, name, zone, *dates] for id, (name, zone, dates) in enumerate(events)))
