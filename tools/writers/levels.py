"""The levels of a zone: who comes when, how many at once, and how strong they are."""
import math
from dataclasses import dataclass

from writers.curves import at_least, at_zone, between, curves
from writers.sheets import lines, plans, read

enemies = {row["Id"]: row for row in read("EnemyB")}
first_company = 5  # from this zone on, bosses do not come alone


def stat(kind, name):
    return float(enemies[kind][name])


def shoots(kind):
    longest_bite = 3
    return stat(kind, "RangeAttack") > longest_bite


def fierceness(kind):
    return curves["fierce"][0] if int(kind) in curves["fierce-kinds"] else 1


def own(name, zone):
    """Times what the curves say: the zone's number in that line, if it has one."""
    return dict(zip(curves["own-zones"], curves[name], strict=True)).get(zone.id, 1)


class Rhythm:
    """How a level goes, whatever its zone: a line of rhythms.txt."""

    def __init__(self, mission, seconds, swarm, health, few, room, *waves):
        self.mission, self.seconds, self.swarm, self.few = mission, int(seconds), swarm, few
        self.health, self.room = float(health), float(room)
        self.waves = [[float(value) for value in wave.split(":")] for wave in waves]


rhythms = {name: Rhythm(*words) for name, *words in lines(plans / "rhythms.txt")}


@dataclass
class Wave:
    alive: dict      # of each kind, at most
    planned: list    # of each kind, in all
    window: list
    interval: float
    health: float    # times that of the rows
    blow: float
    camera: float


def steady_wave(alive, window, refill, life, health, blow, camera):
    """Keeps so many alive: sends that many in `refill` seconds, and expects each to live for `life` seconds.

    A pass makes three tries, each for any of the kinds.
    """
    interval = 3 * refill / (max(alive.values()) * len(alive))
    planned = [math.ceil(count * (window[1] + 1 - window[0]) / life) for count in alive.values()]
    return Wave(alive, planned, window, interval, health, blow, camera)


def single_wave(kind, count, window, health, blow, camera):
    return Wave({kind: count}, [count], window, 1, health, blow, camera)


class Level:
    """One word of a zone's levels."""

    def __init__(self, zone, word, map, number, count):
        self.zone, self.map, self.number = zone, map, number
        self.is_last = number == count - 1
        self.along = min(number / max(count - 2, 1), 1) if count > 2 else 0.5  # from the first level to the last crowd
        self.has_elite = word.endswith("+")
        name, _, seconds = word.rstrip("+").partition(":")
        if name == "boss":
            boss = zone.bosses[-1 if self.is_last else 0]
            self.mission, self.waves = f"KillBoss;{boss}", list(self.boss_waves(boss))
            return
        if name not in rhythms:
            raise ValueError(f"there is no rhythm {name}")
        self.rhythm = rhythms[name]
        self.seconds = int(seconds or self.rhythm.seconds)
        is_timed = self.rhythm.mission == "Time"
        if self.has_elite and not is_timed:
            raise ValueError("after an elite nobody comes who could be killed")
        self.mission = f"Time;{self.seconds}" if is_timed else "Kill"
        self.waves = [*self.swarm_waves(), *self.few_waves()]

    def grown(self, name):
        return between(*curves[name], self.along)

    def swarm_blows(self):
        return between(at_zone("first-blows", self.zone.rank), at_zone("last-blows", self.zone.rank), self.along)

    def strength(self, blows, usual=None):
        """Times what such a row's health and blow must be for it to take so many blows and bite like the swarm."""
        z = self.zone.rank
        usual_health, usual_blow = usual or curves["usual-swarm"]
        health = at_zone("hero-blow", z) * blows
        blow = at_zone("hero-health", z) / at_zone("swarm-bites", z) * self.grown("level-bite")
        blow *= own("own-bite", self.zone)
        return health / usual_health, blow / usual_blow

    def swarm_waves(self):
        """One after the other: a death makes room in every wave of its kind, so two at once would know no bounds."""
        kinds = self.zone.swarm
        if self.rhythm.swarm == "quickest":
            kinds = [max(kinds, key=lambda kind: stat(kind, "SpeedMove"))]
        weights = [2] + [1] * (len(kinds) - 1)
        shares = {kind: weight / sum(weights) for kind, weight in zip(kinds, weights)}
        # Heavier kinds are made lighter, and quicker ones bite less hard: only the curves make zones harder.
        own_health, own_blow, speed = (sum(share * stat(kind, name) for kind, share in shares.items())
                                       for name in ("Hp", "Dmg", "SpeedMove"))
        fierce = sum(share * fierceness(kind) for kind, share in shares.items())
        own_bite = own_blow * fierce * speed / curves["usual-speed"][0]
        health, blow = self.strength(self.swarm_blows(), [own_health, own_bite])
        pace = curves["swarm-refill"][0], at_zone("swarm-life", self.zone.rank)
        start = 0
        for until, size, camera in self.rhythm.waves:
            end = round(self.seconds * until)
            count = at_zone("swarm", self.zone.rank) * self.grown("level-swarm") * size
            alive = {kind: math.ceil(count * share) for kind, share in shares.items()}
            yield steady_wave(alive, [start, end - 1], *pace, health * self.rhythm.health, blow, camera)
            start = end

    def few_waves(self):
        """The zone's own kind is in every level, from the second on beside another one."""
        own, *others = self.zone.few
        kinds = [own, others[(self.number - 1) % len(others)]] if others and self.number else [own]
        if self.rhythm.few == "heaviest":
            kinds = [max(self.zone.few, key=lambda kind: stat(kind, "Hp"))]
        room = at_zone("few", self.zone.rank) * self.grown("level-swarm") * self.rhythm.room / len(kinds)
        alive = {kind: math.ceil(room / stat(kind, "Capacity") * (0.6 if shoots(kind) else 1)) for kind in kinds}
        health, blow = self.strength(at_zone("few-blows", self.zone.rank) * self.grown("level-few-health"))
        few, elite, _ = curves["tougher"]
        first_camera, last_camera = self.rhythm.waves[0][2], self.rhythm.waves[-1][2]
        fierce = sum(map(fierceness, kinds)) / len(kinds)
        whole_level = [0, self.seconds - 1]
        yield steady_wave(alive, whole_level, *curves["few-seconds"], health * few, blow / fierce, first_camera)
        if self.has_elite:
            window = [self.seconds - int(curves["elite-seconds"][0]), self.seconds - 1]
            yield single_wave(self.zone.elite, 1, window, health * elite, blow, last_camera)

    def boss_waves(self, boss):
        z, whole_level, whole_edge = self.zone.rank, [0, 600], 16
        usual_health, usual_blow = curves["usual-boss"]
        health = at_zone("hero-blow", z) * at_zone("boss-blows", z) / usual_health
        blow = at_zone("hero-health", z) / at_zone("boss-bites", z) / usual_blow * own("own-boss-bite", self.zone)
        if not self.is_last:
            health *= curves["tougher"][2]
        yield single_wave(boss, 1, whole_level, health, blow, whole_edge)
        if z >= first_company:
            yield single_wave(self.zone.swarm[0], 3, whole_level, *self.strength(self.swarm_blows()), whole_edge)

    def reward(self):
        z = self.zone.rank
        coins = at_least("coins-level", z) * (3 if self.is_last else 1) * between(1, 4 / 3, self.along)
        reward = [f"Currency;Coin;{5 * round(coins / 5)}"]
        if self.mission.startswith("KillBoss"):
            reward += [f"Fragment;Random;{int(at_least('boss-fragments', z))}",
                       f"Currency;Rune;{int(at_least('boss-runes', z))}"]
        return reward
