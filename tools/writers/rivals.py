"""The opponents of the duels and the arena, and what a standing brings."""
from writers.curves import at_zone, curves
from writers.sheets import write


ranks = range(1, 9)
last_star = 3  # of each rank; the first is 0
stars_a_rank = last_star + 1
stars = [(rank, star) for rank in ranks for star in range(stars_a_rank)]


def step_of(rank, star):
    """How many stars lie below that one."""
    return stars_a_rank * (rank - 1) + star


def points(rank):
    return [int(curves["ladder-points"][0]) * step_of(rank, star) for star in range(stars_a_rank)]


def power(health, damage):
    return health + 5 * damage


def around(value, share=0.1):
    return f"{round(value * (1 - share))};{round(value * (1 + share))}"


def rival(z):
    """Health and damage of an opponent for the usual hero of that zone."""
    return [at_zone(name, z) * at_zone("ladder-edge", z) for name in ("hero-health", "hero-blow")]


def ladder():
    """The zone whose hero is at home on each star: from one to the next, opponents grow by the same share."""
    first, last = (power(*rival(z)) for z in curves["ladder-zones"])
    last_zone = 69
    tenths = [z / 10 for z in range(10 * last_zone + 1)]
    for n in range(len(stars)):
        wanted = first * (last / first) ** (n / (len(stars) - 1))
        yield min(tenths, key=lambda z: abs(power(*rival(z)) - wanted))


zone_of = dict(zip(stars, ladder()))


def placing_power(z):
    """From this on the tournament places a hero among those of zone z."""
    return round(power(at_zone("hero-health", z), at_zone("hero-blow", z)) * at_zone("ladder-counted", z))


def rarities_around(usual):
    """The weight of each rarity from Common to Ancient: only the usual one and its neighbours are worn."""
    return [max(0, 1.5 - abs(rarity - usual)) for rarity in range(7)]


def opponent_row(rank, star):
    z = zone_of[rank, star]
    health, damage = rival(z)
    n = step_of(rank, star)
    levels = around(at_zone("hero-gear-level", z), share=0.2)
    pet_chance, first_hero_chance = min(0.9, 0.1 + n / 30), 0
    return [f"{rank}-{star}", rank, around(health), around(damage), around(at_zone("hero-power", z)),
            rarities_around(at_zone("hero-rarity", z)), levels, pet_chance, first_hero_chance, star]


def standing_row(rank, star):
    """What a new rank, a victory, a defeat and the season's end bring; without a rank only the duels do."""
    n = step_of(rank, star) + 1 if rank else 0
    rise = [f"Currency;Diamond;{20 + 5 * n}"] if rank else []
    season = [f"Currency;Diamond;{20 * n}", f"Currency;GoldenKey;{1 + n // 6}"] if rank else []
    victory, defeat = [f"Currency;Coin;{300 + 100 * n}"], [f"Currency;Coin;{60 + 15 * n}"]
    return [f"{rank}-{star}", rank, star, rise, victory, defeat, season]


def bracket_row(n, points):
    """Rivals are a match for the usual hero of its zone, and the monsters have grown as much as he has."""
    z = zone_of[stars[int(points / curves["ladder-points"][0])]]
    hero_health, hero_blow = at_zone("hero-health", z), at_zone("hero-blow", z)
    health, damage = (value * at_zone("arena-rivals", z) for value in (hero_health, hero_blow))
    up = 5 * n / (len(curves["arena-points"]) - 1)  # from 0 to 5
    classes = [max(0, 6 - 2 * up), max(1, 4 - up), 2 + min(up, 2), up, max(0, 2 * up - 5)]  # from Noob to Pro
    shown = at_zone("hero-power", z)
    low, high = ([round(value * share) for value in (health, damage, shown)] for share in (0.85, 1.15))
    return [f"bracket-{n}", points, classes, low[0], high[0], low[1], high[1], round(1 + up), round(3 + up),
            1, low[2], high[2], n,
            hero_blow / at_zone("hero-blow", 0) - 1, hero_health / at_zone("hero-health", 0) - 1,
            min(0.9, 0.1 + 0.14 * up)]


def write_tables():
    write("Tournament", "RankId RankName MaxStar Points",
          [["unranked", 0, "", 0, [0]], *([f"rank-{rank}", rank, "", last_star, points(rank)] for rank in ranks)])
    write("TournamentRank", "RankId MaxStar Power",
          ([f"rank-{rank}", rank, last_star,
            [placing_power(zone_of[rank, star]) for star in range(stars_a_rank)]] for rank in ranks))
    write("TournamentOpponent", "RankId HpRange DmgRange PowerRange EquipmentRarityRate EquipmentLevelRange PetChance "
          "HeroChance StarId", (opponent_row(*star) for star in stars))
    write("TournamentConfig", "Round AbilityAmount PrepareTime BattleTime RarityBotAttack",
          [["first", 1, 5, 20, 60, 0.4], ["second", 2, 3, 15, 60, 0.3], ["third", 3, 3, 15, 60, 0.2]])
    write("TournamentReward", "RankId StarId RewardRankUp RewardVictory RewardDefeat RewardSeason",
          (standing_row(*star) for star in [(0, 0), *stars]))
    write("RankPvP", "Rank TypeChance HpMin HpMax DamageMin DamageMax CountAbilityMin CountAbilityMax HeroChance "
          "PowerRangeMin PowerRangeMax Id HpBonus DmgBonus petChance",
          (bracket_row(n, points) for n, points in enumerate(curves["arena-points"])))
