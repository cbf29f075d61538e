"""Writes the tables of the cards that each battle offers."""
from writers.sheets import plans, write
from writers.zones import zone_id

first_weapon_index = 1100  # index of the first weapon's ability
never_unlocked = 9001  # a zone number that no campaign zone has, for cards that are never offered
columns = ("Index Type Rarity Max Unlock Show Delay LevelUp Base Replace Evolution Cooldown Style "
           "SupportSupremeAbility CooldownSupremeAbility MergeSkill Need BranchNeeds")

# A card can need something that not every battle has:
#   Orbs      experience orbs
#   Coins     coins that the player keeps after the battle
#   Kills     enemies that the player kills
#   Crowd     several enemies at a time
#   Frost     enemies that can all be frozen at once
#   Walkers   enemies that can be slowed and kept away
#   Rings     permanent rings of blades around the hero, to which the card adds blades
#   Form      a giant form that does not remove the hero's permanent blades
# The needs MoreExp and Blades depend on the player instead of the battle.
# Each dictionary below contains the needs that a battle does not fulfil, and the condition that replaces each need.
campaign = {"Rings": "Never", "Blades": "Never"}  # in the campaign, only giants have blades, and only for a short time
keeps_blades = {"Form": "NoPermanentBlades"}  # offers no giant form that would remove the hero's permanent blades
campaign_with_items = campaign | {"Orbs": "Never", "MoreExp": "Never"}  # players with special items gain no experience
other_mode = {"Orbs": "Never", "MoreExp": "Never", "Coins": "Never"}
always_blades = {"Blades": "Nothing"}


def replace_need(need, replaced_needs):
    kept_needs = ("Nothing", "MoreExp", "Blades")
    return replaced_needs.get(need, need if need in kept_needs else "Nothing")


def ability_rows(zones, replaced_needs, is_other_mode=False, changed_cells={}, additional_supports={}, weapons=True):
    """Returns the rows of a table of abilities.

    The plan contains the first zone that offers a card. The table lists all these zones.
    """
    header, *rows = [line.split("\t") for line in (plans / "abilities.tsv").read_text().splitlines()
                     if not line.startswith("#")]
    for row in rows:
        if not weapons and int(row[header.index("Index")]) >= first_weapon_index:
            continue
        campaign_unlock, *other_unlock = row[header.index("Unlock")].split(" | ")
        unlock = other_unlock[0] if is_other_mode and other_unlock else campaign_unlock
        row[header.index("Unlock")] = never_unlocked if unlock == "never" else zone_id(unlock)
        first = 0 if is_other_mode else row[header.index("Unlock")]
        row[header.index("Show")] = [zone.id for zone in zones if zone.id >= first]
        for column in ("Need", "BranchNeeds"):
            needs = filter(None, row[header.index(column)].split(" | "))
            row[header.index(column)] = [replace_need(need, replaced_needs) for need in needs]
        for column, value in changed_cells.get(row[0], {}).items():
            row[header.index(column)] = value
        if row[0] in additional_supports:
            row[header.index("SupportSupremeAbility")] += " | " + additional_supports[row[0]]
        yield row


def write_tables(zones):
    # This card and this branch improve blades, which only giants have in the campaign.
    giant_changes = {"Growth": {"Need": "Blades"}, "Amulet": {"BranchNeeds": "Nothing | Nothing | Blades"}}
    write("AbilityB", columns, ability_rows(zones, campaign, changed_cells=giant_changes))
    # Players without experience are not offered Magnet. These abilities get its supporting role.
    supports_without_magnet = {"Heal": "15 | 1005 | 1122", "Provision": "26"}
    write("Ability", columns,
          ability_rows(zones, campaign_with_items, changed_cells=giant_changes,
                       additional_supports=supports_without_magnet))
    # The owl star aims automatically. In a duel, its usual rate of fire would decide every round.
    slower_stars = {"BatShuriken": {"Base": "Number;1 | Cooldown;3.2", "LevelUp": "Number;1 | Cooldown;0.192"}}
    modes = {
        "AbilityTournament": ({"Kills": "Never", "Crowd": "Never"} | keeps_blades, {"changed_cells": slower_stars}),
        "TitanAbility": ({"Kills": "Never", "Frost": "Never"} | always_blades, {}),
        "AbilityDailyBoss": (keeps_blades, {}),
        "AbilityPvp": ({"Coins": "Nothing", "Frost": "Never"} | always_blades, {"weapons": False}),
        "AbilityBattleFood": ({"Walkers": "Never"} | always_blades, {"weapons": False}),
    }
    # Other modes offer every card from the start, whatever zone the player has reached.
    for table, (replaced_needs, options) in modes.items():
        write(table, columns, ability_rows(zones, other_mode | replaced_needs, is_other_mode=True, **options))
