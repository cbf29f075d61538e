"""Plans the levels of a zone: which enemies spawn at what time, how many, and how strong they are."""
import math
from dataclasses import dataclass

from writers.curves import at_zone, curves, interpolate, linear
from writers.sheets import lines, plans, read

enemies = {row["Id"]: row for row in read("EnemyB")}
first_accompanied_boss = 5  # from this zone on, other enemies accompany the bosses


def stat(kind, name):
    return float(enemies[kind][name])


def shoots(kind):
    melee_range = 3
    return stat(kind, "RangeAttack") > melee_range


def damage_factor(kind):
    return curves["fierce"][0] if int(kind) in curves["fierce-kinds"] else 1


def zone_factor(name, zone):
    """Returns the zone's own factor from a line of curves.txt, or 1."""
    return dict(zip(curves["own-zones"], curves[name], strict=True)).get(zone.id, 1)


class Rhythm:
    """A kind of level, which many zones use: a line of rhythms.txt."""

    def __init__(self, mission, seconds, swarm, health, few, room, *waves):
        self.mission, self.seconds, self.swarm, self.few = mission, int(seconds), swarm, few
        self.health, self.room = float(health), float(room)
        self.waves = [[float(value) for value in wave.split(":")] for wave in waves]


rhythms = {name: Rhythm(*words) for name, *words in lines(plans / "rhythms.txt")}


@dataclass
class Wave:
    alive: dict      # kind: maximum number of living enemies
    planned: list    # total number of each kind
    window: list
    interval: float
    health: float    # factor for the health in the enemy's row
    damage: float
    camera: float


def steady_wave(alive, window, refill, life, health, damage, camera):
    """Returns a wave that keeps a constant number of enemies alive.

    It needs `refill` seconds to spawn all of them, and expects each to live for `life` seconds. Each spawn makes three
    attempts, each with a random kind.
    """
    interval = 3 * refill / (max(alive.values()) * len(alive))
    planned = [math.ceil(count * (window[1] + 1 - window[0]) / life) for count in alive.values()]
    return Wave(alive, planned, window, interval, health, damage, camera)


def single_wave(kind, count, window, health, damage, camera):
    return Wave({kind: count}, [count], window, 1, health, damage, camera)


class Level:
    """One level of a zone, planned from a word such as "march:60" or "hunt+"."""

    def __init__(self, zone, word, map, number, count):
        self.zone, self.map, self.number = zone, map, number
        self.is_last = number == count - 1
        # 0 in the first level, 1 in the last one before the boss
        self.progress = min(number / max(count - 2, 1), 1) if count > 2 else 0.5
        self.has_elite = word.endswith("+")
        name, _, seconds = word.rstrip("+").partition(":")
        if name == "boss":
            boss = zone.bosses[-1 if self.is_last else 0]
            self.mission, self.waves = f"KillBoss;{boss}", list(self.boss_waves(boss))
            return
        if name not in rhythms:
            raise ValueError(f"unknown rhythm {name}")
        self.rhythm = rhythms[name]
        self.seconds = int(seconds or self.rhythm.seconds)
        is_timed = self.rhythm.mission == "Time"
        if self.has_elite and not is_timed:
            raise ValueError("an elite can only end a level with a time limit")
        self.mission = f"Time;{self.seconds}" if is_timed else "Kill"
        self.waves = [*self.swarm_waves(), *self.few_waves()]

    def at_progress(self, name):
        return interpolate(*curves[name], self.progress)

    def swarm_hits(self):
        return interpolate(at_zone("first-blows", self.zone.rank), at_zone("last-blows", self.zone.rank), self.progress)

    def strength(self, hits, usual=None):
        """Returns the factors for the health and damage in an enemy's row.

        With them, the enemy dies after that many hits and does as much damage as one of the swarm.
        """
        z = self.zone.rank
        usual_health, usual_damage = usual or curves["usual-swarm"]
        health = at_zone("hero-blow", z) * hits
        damage = at_zone("hero-health", z) / at_zone("swarm-bites", z) * self.at_progress("level-bite")
        damage *= zone_factor("own-bite", self.zone)
        return health / usual_health, damage / usual_damage

    def swarm_waves(self):
        """Returns consecutive waves. In simultaneous waves of one kind, each death would spawn an enemy in both."""
        kinds = self.zone.swarm
        first_weight = 2
        if self.rhythm.swarm == "quickest":
            kinds = sorted(kinds, key=lambda kind: -stat(kind, "SpeedMove"))
            first_weight = 4
        weights = [first_weight] + [1] * (len(kinds) - 1)
        shares = {kind: weight / sum(weights) for kind, weight in zip(kinds, weights)}
        # Compensates for the health, speed and damage of the kinds, so that only the curves determine the difficulty.
        average_health, average_damage, average_speed = (sum(share * stat(kind, name) for kind, share in shares.items())
                                                         for name in ("Hp", "Dmg", "SpeedMove"))
        average_factor = sum(share * damage_factor(kind) for kind, share in shares.items())
        if self.rhythm.swarm == "quickest":
            average_factor = max(average_factor, damage_factor(kinds[0]))  # fierce enemies stay fierce in company
        average_bite = average_damage * average_factor * average_speed / curves["usual-speed"][0]
        health, damage = self.strength(self.swarm_hits(), [average_health, average_bite])
        seconds = curves["swarm-refill"][0], at_zone("swarm-life", self.zone.rank)
        start = 0
        for until, size, camera in self.rhythm.waves:
            end = round(self.seconds * until)
            count = at_zone("swarm", self.zone.rank) * self.at_progress("level-swarm") * size
            alive = {kind: math.ceil(count * share) for kind, share in shares.items()}
            yield steady_wave(alive, [start, end - 1], *seconds, health * self.rhythm.health, damage, camera)
            start = end

    def few_waves(self):
        """Returns the waves of the stronger enemies.

        The zone's first kind is in every level, from the second level on together with another one.
        """
        main_kind, *others = self.zone.few
        kinds = [main_kind, others[(self.number - 1) % len(others)]] if others and self.number else [main_kind]
        if self.rhythm.few == "heaviest":
            kinds = [max(self.zone.few, key=lambda kind: stat(kind, "Hp"))]
        room = at_zone("few", self.zone.rank) * self.at_progress("level-swarm") * self.rhythm.room / len(kinds)
        alive = {kind: math.ceil(room / stat(kind, "Capacity") * (0.6 if shoots(kind) else 1)) for kind in kinds}
        health, damage = self.strength(at_zone("few-blows", self.zone.rank) * self.at_progress("level-few-health"))
        few, elite, _ = curves["tougher"]
        first_camera, last_camera = self.rhythm.waves[0][2], self.rhythm.waves[-1][2]
        average_factor = sum(map(damage_factor, kinds)) / len(kinds)
        whole_level = [0, self.seconds - 1]
        yield steady_wave(alive, whole_level, *curves["few-seconds"], health * few, damage / average_factor,
                          first_camera)
        if self.has_elite:
            window = [self.seconds - int(curves["elite-seconds"][0]), self.seconds - 1]
            yield single_wave(self.zone.elite, 1, window, health * elite, damage, last_camera)

    def boss_waves(self, boss):
        z, whole_level, camera = self.zone.rank, [0, 600], 16
        usual_health, usual_damage = curves["usual-boss"]
        health = at_zone("hero-blow", z) * at_zone("boss-blows", z) / usual_health
        damage = at_zone("hero-health", z) / at_zone("boss-bites", z) / usual_damage
        damage *= zone_factor("own-boss-bite", self.zone)
        if not self.is_last:
            health *= curves["tougher"][2]
        yield single_wave(boss, 1, whole_level, health, damage, camera)
        if z >= first_accompanied_boss:
            yield single_wave(self.zone.swarm[0], 3, whole_level, *self.strength(self.swarm_hits()), camera)

    def reward(self):
        z = self.zone.rank
        coins = linear("coins-level", z) * (3 if self.is_last else 1) * interpolate(1, 4 / 3, self.progress)
        reward = [f"Currency;Coin;{5 * round(coins / 5)}"]
        if self.mission.startswith("KillBoss"):
            reward += [f"Fragment;Random;{int(linear('boss-fragments', z))}",
                       f"Currency;Rune;{int(linear('boss-runes', z))}"]
        return reward
