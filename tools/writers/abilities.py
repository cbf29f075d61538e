"""The cards that each battle deals."""
from writers.sheets import plans, write
from writers.zones import zone_id

first_weapon = 1100  # of the abilities
never = 9001  # stands for the first zone of a card that is not dealt
columns = ("Index Type Rarity Max Unlock Show Delay LevelUp Base Replace Evolution Cooldown Style "
           "SupportSupremeAbility CooldownSupremeAbility MergeSkill Need BranchNeeds Lasts")


def ability_rows(zones, in_mode=False, instead={}, also_lifts={}, weapons=True):
    """The plan names the zone from which a card is dealt; the tables list every zone that deals it."""
    head, *rows = [line.split("\t") for line in (plans / "abilities.tsv").read_text().splitlines()
                   if not line.startswith("#")]
    for row in rows:
        if not weapons and int(row[head.index("Index")]) >= first_weapon:
            continue
        unlock = row[head.index("Unlock")]
        row[head.index("Unlock")] = never if unlock == "never" else zone_id(unlock)
        first = 0 if in_mode else row[head.index("Unlock")]
        row[head.index("Show")] = [zone.id for zone in zones if zone.id >= first]
        for column, value in instead.get(row[0], {}).items():
            row[head.index(column)] = value
        if row[0] in also_lifts:
            row[head.index("SupportSupremeAbility")] += " | " + also_lifts[row[0]]
        yield row


def write_tables(zones):
    write("AbilityB", columns, ability_rows(zones))
    # Who has special items earns no experience, so nobody deals him Magnet: these lift what it does elsewhere.
    in_place_of_magnet = {"Heal": "15 | 1005 | 1122", "Provision": "26"}
    write("Ability", columns, ability_rows(zones, also_lifts=in_place_of_magnet))
    # The owl star aims by itself and has only one foe in a duel: at its usual pace it would decide each.
    slower_stars = {"BatShuriken": {"Base": "Number;1 | Cooldown;3.2", "LevelUp": "Number;1 | Cooldown;0.192"}}
    # A side mode deals every card from the start, whatever zone the player has reached.
    modes = {
        "AbilityTournament": {"instead": slower_stars},
        "TitanAbility": {},
        "AbilityDailyBoss": {},
        "AbilityPvp": {"weapons": False},
        "AbilityBattleFood": {"weapons": False},
    }
    for table, differences in modes.items():
        write(table, columns, ability_rows(zones, in_mode=True, **differences))
