"""The opponents of the duels and the arena, and what a standing brings."""
from writers.curves import at_zone, curves
from writers.sheets import write


ranks = range(1, 9)
last_star = 3  # of each rank; the first is 0
stars_a_rank = last_star + 1
nobodys_power = 10 ** 9
stars = [(rank, star) for rank in ranks for star in range(stars_a_rank)]


def step_of(rank, star):
    """How many stars lie below that one."""
    return stars_a_rank * (rank - 1) + star


def points(rank):
    return [int(curves["ladder-points"][0]) * step_of(rank, star) for star in range(stars_a_rank)]


def around(value, share=0.1):
    return f"{round(value * (1 - share))};{round(value * (1 + share))}"


def of_hero(name, z):
    """A curve of the heroes for whom the ladder is made."""
    return at_zone("ladder-" + name, z, marks="ladder-heroes")


def strength(z):
    return of_hero("health", z) + 5 * of_hero("blow", z)


class Rung:
    """A star of the ladder: the hero who is placed there, and how much stronger than the last one he would have to be."""
    def __init__(self, star):
        wanted = strength_at(star)
        self.hero = min(heroes, key=lambda z: abs(strength(z) - wanted))
        self.beyond = wanted / strength(self.hero)

    def rival(self, share):
        """Health and blow of who is so many times a match for that hero."""
        return [of_hero(name, self.hero) * self.beyond * share for name in ("health", "blow")]


def strength_at(star):
    """From one star to the next it grows by the same share: up to the middle, and by a smaller one from there on."""
    last_zone, middle = 69, curves["ladder-middle"][0]
    weakest, champion = strength(heroes[0]), strength(heroes[-1]) * curves["ladder-top"][0]
    if star <= middle:
        return weakest * (strength(last_zone) / weakest) ** (star / middle)
    return strength(last_zone) * (champion / strength(last_zone)) ** ((star - middle) / (len(stars) - 1 - middle))


heroes = [z / 10 for z in range(*(int(10 * curves["ladder-heroes"][end]) for end in (0, -1)))]
rungs = [Rung(star) for star in range(len(stars))]


def placing_power(rank, star):
    """From this on the tournament places a hero there."""
    if rank >= curves["ladder-won"][0]:
        return nobodys_power + step_of(rank, star)
    rung = rungs[step_of(rank, star)]
    return round(of_hero("counted", rung.hero) * rung.beyond)


def rarities_around(usual):
    """The weight of each rarity from Common to Legendary: only the usual one and its neighbours are worn."""
    return [max(0, 1.5 - abs(rarity - usual)) for rarity in range(11)]


def opponent_row(rank, star):
    n = step_of(rank, star)
    z = rungs[n].hero
    health, blow = rungs[n].rival(curves["duel-rivals"][0])
    levels = around(of_hero("gear-level", z), share=0.2)
    pet_chance, first_hero_chance = min(0.9, 0.1 + n / 30), 0
    return [f"{rank}-{star}", rank, around(health), around(blow), around(of_hero("power", z) * rungs[n].beyond),
            rarities_around(of_hero("rarity", z)), levels, pet_chance, first_hero_chance, star]


def standing_row(rank, star):
    """What a new rank, a victory, a defeat and the season's end bring; without a rank only the duels do."""
    n = step_of(rank, star) + 1 if rank else 0
    rise = [f"Currency;Diamond;{20 + 5 * n}"] if rank else []
    diamonds = 40 * n if n <= 25 else 1000 + 100 * (n - 25)  # from 1000 on only hundreds are shown
    season = [f"Currency;Diamond;{diamonds}", f"Currency;GoldenKey;{1 + n // 3}"] if rank else []
    victory, defeat = [f"Currency;Coin;{300 + 200 * n}"], [f"Currency;Coin;{60 + 30 * n}"]
    return [f"{rank}-{star}", rank, star, rise, victory, defeat, season]


def bracket_row(n, points):
    """Rivals go by the same ladder as in duels, and the monsters have grown as much as they have."""
    rung = rungs[int(points / curves["ladder-points"][0])]
    health, blow = rung.rival(at_zone("arena-rivals", rung.hero, marks="ladder-heroes"))
    up = 5 * n / (len(curves["arena-points"]) - 1)  # from 0 to 5
    classes = [max(0, 6 - 2 * up), max(1, 4 - up), 2 + min(up, 2), up, max(0, 2 * up - 5)]  # from Noob to Pro
    shown = of_hero("power", rung.hero) * rung.beyond
    low, high = ([round(value * share) for value in (health, blow, shown)] for share in (0.85, 1.15))
    equal_health, equal_blow = rung.rival(1)
    return [f"bracket-{n}", points, classes, low[0], high[0], low[1], high[1], round(1 + up), round(3 + up),
            1, low[2], high[2], n,
            equal_blow / at_zone("hero-blow", 0) - 1, equal_health / at_zone("hero-health", 0) - 1,
            min(0.9, 0.1 + 0.14 * up)]


def write_tables():
    write("Tournament", "RankId RankName MaxStar Points",
          [["unranked", 0, "", 0, [0]], *([f"rank-{rank}", rank, "", last_star, points(rank)] for rank in ranks)])
    write("TournamentRank", "RankId MaxStar Power",
          ([f"rank-{rank}", rank, last_star,
            [placing_power(rank, star) for star in range(stars_a_rank)]] for rank in ranks))
    write("TournamentOpponent", "RankId HpRange DmgRange PowerRange EquipmentRarityRate EquipmentLevelRange PetChance "
          "HeroChance StarId", (opponent_row(*star) for star in stars))
    write("TournamentConfig", "Round AbilityAmount PrepareTime BattleTime RarityBotAttack",
          [["first", 1, 5, 60, 60, 0.4], ["second", 2, 3, 40, 60, 0.3], ["third", 3, 3, 40, 60, 0.2]])
    write("TournamentReward", "RankId StarId RewardRankUp RewardVictory RewardDefeat RewardSeason",
          (standing_row(*star) for star in [(0, 0), *stars]))
    write("RankPvP", "Rank TypeChance HpMin HpMax DamageMin DamageMax CountAbilityMin CountAbilityMax HeroChance "
          "PowerRangeMin PowerRangeMax Id HpBonus DmgBonus petChance",
          (bracket_row(n, points) for n, points in enumerate(curves["arena-points"])))
