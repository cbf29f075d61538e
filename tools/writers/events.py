"""When the events that open with the player's progress are on."""
from writers.sheets import write

# Windows count from the player's first day, which moves on each month. Christmas has a single one of a hundred years, and
# so ends with the holiday for everybody. Pizza and Halloween take their dates from assets/remote-config.txt.
always = [list(range(1, 365, 14)), 14, "01/01/2000", "31/12/2999", 0]
christmas = [[1], 36500, "08/12/2000", "06/01/2001", 1]
events = [("Pizza", 1, always), ("Christmas", 2, christmas), ("Halloween", 2, always), ("DailyBoss", 1, always),
          ("Titan", 3, always), ("NewHero", 2, always)]


def write_tables():
    write("EventMode", "EventId EventName ZoneUnlockRequire DaysOfGame Duration ActiveDate ExpiredDate IsHoliday",
          ([name, id, name, zone, *when] for id, (name, zone, when) in enumerate(events)))
