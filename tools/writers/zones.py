"""Writes the waves of all zones, and the tables that have a row for each zone."""
import sys

from writers.curves import changed_by, curves, fade, linear
from writers.levels import Level, enemies, stat
from writers.sheets import lines, plans, write

campaign_length = 70  # event zones have higher IDs
event_rank = 3  # events are as difficult as this zone, plus their own difficulty setting


def zone_id(number):
    """Converts a zone number of the plans, which start with 1, to an ID, which starts with 0. Events keep theirs."""
    return int(number) - (int(number) <= campaign_length)


class Zone:
    """A zone, planned from a line of zones.txt."""

    def __init__(self, number, land, levels, elite, swarm, few, bosses):
        self.id, self.land, self.elite = zone_id(number), int(land), elite
        self.swarm, self.few, self.bosses = (text.split(",") for text in (swarm, few, bosses))
        for kind in (elite, *self.swarm, *self.few, *self.bosses):
            if kind not in enemies:
                raise ValueError(f"unknown enemy {kind}")
        self.rank = self.id if self.id < campaign_length else event_rank
        words = [*levels.split(","), "boss"]
        count = sum(not word.startswith(">") for word in words)
        self.levels = []
        map = self.id
        for word in words:
            if word.startswith(">"):  # the following levels are on this map
                map = word[1:]
            else:
                self.levels.append(Level(self, word, int(map), len(self.levels), count))

    def kills(self):
        return sum(sum(wave.planned) for level in self.levels for wave in level.waves)


def wave_rows(zone):
    z = zone.rank
    for level in zone.levels:
        for number, wave in enumerate(level.waves):
            room = [round(count * stat(kind, "Capacity")) for kind, count in wave.alive.items()]
            yield [f"{zone.id}-{level.number}-{number}", zone.id, level.number, level.map, level.mission,
                   level.reward(), fade("mercy-health", z), fade("mercy-damage", z),
                   number, room, 0, list(wave.alive), wave.planned, round(wave.interval, 2),
                   round(wave.health - 1, 3), round(wave.damage - 1, 3),
                   curves["drop-health-below"], curves["drop-health-rate"], round(fade("drop-health-most", z)),
                   wave.window, wave.camera]


def read_zone(words):
    try:
        return Zone(*words)
    except (TypeError, ValueError) as error:
        sys.exit(f"tools/balance/zones.txt: zone {words[0]}: {error}")


def write_waves(table):
    """Writes the waves of all zones with the current curves. Returns the zones."""
    planned = [read_zone(words) for words in lines(plans / "zones.txt")]
    write(table, "IdZone IdLevel Map Mission Reward LimitHp SubtractDmg IdWave MaxAmount Delay IdEnemy AmountSpawn "
          "IntervalSpawn HpBounus DmgBounus LimitDrop RateDrop MaxDrop WaveTime CameraSize",
          (row for zone in planned for row in wave_rows(zone)))
    return planned


def drop_row(zone):
    z = zone.id
    piles, diamonds, gear, runes = (round(count / zone.kills(), 5) for count in curves["drops"])
    if z == 0:
        gear = 0  # players with gear would skip the first tutorial, which gives them their first piece
    coins = linear("coins-drop", z)
    rarity = [max(0, 0.8 - 0.012 * z), 0.17 + 0.004 * z, 0.03 + 0.006 * z, 0.002 * max(0, z - 10)]
    return [f"zone-{z}", z, piles, round(coins * 0.8), round(coins * 1.3), diamonds, 1, 2, gear, rarity,
            runes, 1, 2 + z // 15]


# Zones at the harbour without a beach have their own background in the menu: a paved quay (10) or a wooden wharf (11).
menu_lands = {8: 10, 10: 11, 11: 10, 12: 10, 13: 10}

def write_tables():
    """Writes all tables of zones. Returns the zones."""
    # Players with special items gain no experience, so their enemies are weak enough for a hero with a few cards.
    with changed_by("curves-items.txt"):
        write_waves("Zone")

    zones = write_waves("ZoneB")
    campaign = [zone for zone in zones if zone.id < campaign_length]
    most_levels = max(len(zone.levels) for zone in zones)
    write("Exp", "Wave DropRate", ([f"level-{level}", level, [80 - 6 * level, 16 + 4 * level, 4 + 2 * level]]
                                   for level in range(most_levels)))
    write("MapConfig", "Zone MapId", ([f"zone-{zone.id}", zone.id, menu_lands.get(zone.id, zone.land)] for zone in campaign))
    write("AbilityExtraConfig", "ZoneId CoinAbility HealAbility",
          ([f"zone-{zone.id}", zone.id, 10 * round(linear("coins-card", zone.rank) / 10), 30] for zone in zones))
    write("DropGGE", "Zone CoinDropChance CoinMin CoinMax DiamonDropChance DiamondMin DiamondMax EquipmentDropChance "
          "EquipmentRarityChance RuneDropChance RuneMin RuneMax", map(drop_row, campaign))
    return zones
