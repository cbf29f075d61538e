"""Writes the tables of opponents in duels and the arena, and the rewards of each rank."""
from writers.curves import at_zone, curves
from writers.sheets import write


ranks = range(1, 9)
last_star = 3  # the first star of each rank is 0
stars_per_rank = last_star + 1
unreachable_power = 10 ** 9
stars = [(rank, star) for rank in ranks for star in range(stars_per_rank)]


def star_index(rank, star):
    """Returns the number of stars below this one."""
    return stars_per_rank * (rank - 1) + star


def points(rank):
    return [int(curves["ladder-points"][0]) * star_index(rank, star) for star in range(stars_per_rank)]


def range_around(value, share=0.1):
    return f"{round(value * (1 - share))};{round(value * (1 + share))}"


def typical_hero(name, z):
    """Interpolates a curve of the typical heroes on the ladder."""
    return at_zone("ladder-" + name, z, marks="ladder-heroes")


def strength(z):
    return typical_hero("health", z) + 5 * typical_hero("blow", z)


class LadderStar:
    """A star of the ladder, with its typical hero.

    `beyond` is the required strength relative to this hero. It is far above 1 where no typical hero is strong enough.
    """

    def __init__(self, star):
        required = strength_at(star)
        self.hero = min(heroes, key=lambda z: abs(strength(z) - required))
        self.beyond = required / strength(self.hero)

    def opponent(self, share):
        """Returns the health and damage of an opponent that has `share` of the typical hero's strength."""
        return [typical_hero(name, self.hero) * self.beyond * share for name in ("health", "blow")]


def strength_at(star):
    """Returns the strength at a star. It grows exponentially, and more slowly above the middle star."""
    last_zone, middle = 69, curves["ladder-middle"][0]
    weakest, champion = strength(heroes[0]), strength(heroes[-1]) * curves["ladder-top"][0]
    if star <= middle:
        return weakest * (strength(last_zone) / weakest) ** (star / middle)
    return strength(last_zone) * (champion / strength(last_zone)) ** ((star - middle) / (len(stars) - 1 - middle))


heroes = [z / 10 for z in range(*(int(10 * curves["ladder-heroes"][end]) for end in (0, -1)))]
ladder = [LadderStar(star) for star in range(len(stars))]


def placing_power(rank, star):
    """Returns the power from which a new player is placed on this star."""
    if rank >= curves["ladder-won"][0]:
        return unreachable_power + star_index(rank, star)
    ladder_star = ladder[star_index(rank, star)]
    return round(typical_hero("counted", ladder_star.hero) * ladder_star.beyond)


def rarity_weights(usual):
    """Returns the weight of each rarity, from Common to Legendary. Only the usual rarity and its neighbours occur."""
    return [max(0, 1.5 - abs(rarity - usual)) for rarity in range(11)]


def opponent_row(rank, star):
    n = star_index(rank, star)
    z = ladder[n].hero
    health, damage = ladder[n].opponent(curves["duel-rivals"][0])
    levels = range_around(typical_hero("gear-level", z), share=0.2)
    pet_chance, first_hero_chance = min(0.9, 0.1 + n / 30), 0
    return [f"{rank}-{star}", rank, range_around(health), range_around(damage),
            range_around(typical_hero("power", z) * ladder[n].beyond),
            rarity_weights(typical_hero("rarity", z)), levels, pet_chance, first_hero_chance, star]


def rank_reward_row(rank, star):
    """Returns the rewards for a new star, a victory, a defeat and the season. Without a rank, only duels pay."""
    n = star_index(rank, star) + 1 if rank else 0
    rise = [f"Currency;Diamond;{20 + 5 * n}"] if rank else []
    diamonds = 40 * n if n <= 25 else 1000 + 100 * (n - 25)  # above 1000, the game shows only full hundreds
    season = [f"Currency;Diamond;{diamonds}", f"Currency;GoldenKey;{1 + n // 3}"] if rank else []
    victory, defeat = [f"Currency;Coin;{300 + 200 * n}"], [f"Currency;Coin;{60 + 30 * n}"]
    return [f"{rank}-{star}", rank, star, rise, victory, defeat, season]


def bracket_row(n, points):
    """Returns a row of the arena. Bots are as strong as in duels of the same rank, and enemies grow with them."""
    ladder_star = ladder[int(points / curves["ladder-points"][0])]
    health, damage = ladder_star.opponent(at_zone("arena-rivals", ladder_star.hero, marks="ladder-heroes"))
    progress = 5 * n / (len(curves["arena-points"]) - 1)  # 0 to 5
    # The weights of the bots' classes, from Noob to Pro
    classes = [max(0, 6 - 2 * progress), max(1, 4 - progress), 2 + min(progress, 2), progress, max(0, 2 * progress - 5)]
    shown = typical_hero("power", ladder_star.hero) * ladder_star.beyond
    low, high = ([round(value * share) for value in (health, damage, shown)] for share in (0.85, 1.15))
    equal_health, equal_damage = ladder_star.opponent(1)
    return [f"bracket-{n}", points, classes, low[0], high[0], low[1], high[1], round(1 + progress), round(3 + progress),
            1, low[2], high[2], n,
            equal_damage / at_zone("hero-blow", 0) - 1, equal_health / at_zone("hero-health", 0) - 1,
            min(0.9, 0.1 + 0.14 * progress)]


def write_tables():
    write("Tournament", "RankId RankName MaxStar Points",
          [["unranked", 0, "", 0, [0]], *([f"rank-{rank}", rank, "", last_star, points(rank)] for rank in ranks)])
    write("TournamentRank", "RankId MaxStar Power",
          ([f"rank-{rank}", rank, last_star,
            [placing_power(rank, star) for star in range(stars_per_rank)]] for rank in ranks))
    write("TournamentOpponent", "RankId HpRange DmgRange PowerRange EquipmentRarityRate EquipmentLevelRange PetChance "
          "HeroChance StarId", (opponent_row(*star) for star in stars))
    write("TournamentConfig", "Round AbilityAmount PrepareTime BattleTime RarityBotAttack",
          [["first", 1, 5, 60, 60, 0.4], ["second", 2, 3, 40, 60, 0.3], ["third", 3, 3, 40, 60, 0.2]])
    write("TournamentReward", "RankId StarId RewardRankUp RewardVictory RewardDefeat RewardSeason",
          (rank_reward_row(*star) for star in [(0, 0), *stars]))
    write("RankPvP", "Rank TypeChance HpMin HpMax DamageMin DamageMax CountAbilityMin CountAbilityMax HeroChance "
          "PowerRangeMin PowerRangeMax Id HpBonus DmgBonus petChance",
          (bracket_row(n, points) for n, points in enumerate(curves["arena-points"])))
