"""Writes the table of events, with the zone that unlocks each and its dates."""
from writers.sheets import write

# Periods count from the player's first day and repeat each month. Christmas has a single period of 100 years, so it
# ends with the holiday for all players. The pizza event and Halloween get their dates from assets/remote-config.txt.
always = [list(range(1, 365, 14)), 14, "01/01/2000", "31/12/2999", 0]
christmas = [[1], 36500, "08/12/2000", "06/01/2001", 1]
events = [("Pizza", 1, always), ("Christmas", 2, christmas), ("Halloween", 2, always), ("DailyBoss", 1, always),
          ("Titan", 3, always), ("NewHero", 2, always)]


def write_tables():
    write("EventMode", "EventId EventName ZoneUnlockRequire DaysOfGame Duration ActiveDate ExpiredDate IsHoliday",
          ([name, id, name, zone, *dates] for id, (name, zone, dates) in enumerate(events)))
