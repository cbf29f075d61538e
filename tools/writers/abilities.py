"""The cards that each battle deals."""
from writers.sheets import plans, write
from writers.zones import zone_id

first_weapon = 1100  # of the abilities
never = 9001  # stands for the first zone of a card that is not dealt
columns = ("Index Type Rarity Max Unlock Show Delay LevelUp Base Replace Evolution Cooldown Style "
           "SupportSupremeAbility CooldownSupremeAbility MergeSkill Need BranchNeeds")

# What a card may need, beside what depends on the player himself (MoreExp, Blades):
#   Orbs      experience lies about
#   Coins     lie about, and are the player's
#   Kills     monsters fall
#   Crowd     of more than one foe
#   Frost     takes hold of all foes at once
#   Walkers   foes who can be slowed and kept out
#   Rings     of blades, which a card adds to
#   Form      of a giant, at whose end the rings are empty
# What a battle lacks, and what takes its place there.
campaign = {"Rings": "Never", "Blades": "Never"}  # its giants lose their blades again
keeps_blades = {"Form": "Form"}  # so whoever has learnt blades is dealt no form of a giant that takes them away
campaign_with_items = campaign | {"Orbs": "Never", "MoreExp": "Never"}  # who has special items earns no experience
side_mode = {"Orbs": "Never", "MoreExp": "Never", "Coins": "Never"}
always_blades = {"Blades": "Nothing"}


def need_here(need, lacks):
    known_later = ("Nothing", "MoreExp", "Blades")
    return lacks.get(need, need if need in known_later else "Nothing")


def ability_rows(zones, lacks, in_mode=False, instead={}, also_lifts={}, weapons=True):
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
        for column in ("Need", "BranchNeeds"):
            needs = filter(None, row[head.index(column)].split(" | "))
            row[head.index(column)] = [need_here(need, lacks) for need in needs]
        for column, value in instead.get(row[0], {}).items():
            row[head.index(column)] = value
        if row[0] in also_lifts:
            row[head.index("SupportSupremeAbility")] += " | " + also_lifts[row[0]]
        yield row


def write_tables(zones):
    # The campaign's giants have blades for a while: whoever has grown reaches farther with them.
    of_giants = {"Growth": {"Need": "Blades"}}
    write("AbilityB", columns, ability_rows(zones, campaign, instead=of_giants))
    # Nobody deals Magnet to who earns no experience: these lift what it does elsewhere.
    in_place_of_magnet = {"Heal": "15 | 1005 | 1122", "Provision": "26"}
    write("Ability", columns,
          ability_rows(zones, campaign_with_items, instead=of_giants, also_lifts=in_place_of_magnet))
    # The owl star aims by itself and has only one foe in a duel: at its usual pace it would decide each.
    slower_stars = {"BatShuriken": {"Base": "Number;1 | Cooldown;3.2", "LevelUp": "Number;1 | Cooldown;0.192"}}
    modes = {
        "AbilityTournament": ({"Kills": "Never", "Crowd": "Never"} | keeps_blades, {"instead": slower_stars}),
        "TitanAbility": ({"Kills": "Never", "Frost": "Never"} | always_blades, {}),
        "AbilityDailyBoss": (keeps_blades, {}),
        "AbilityPvp": ({"Coins": "Nothing", "Frost": "Never"} | always_blades, {"weapons": False}),
        "AbilityBattleFood": ({"Walkers": "Never"} | always_blades, {"weapons": False}),
    }
    # A side mode deals every card from the start, whatever zone the player has reached.
    for table, (lacks, differences) in modes.items():
        write(table, columns, ability_rows(zones, side_mode | lacks, in_mode=True, **differences))
