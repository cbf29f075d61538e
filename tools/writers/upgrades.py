"""Writes the tables with the prices for upgrading gear, heroes and pets."""
from writers.curves import curves, linear, price
from writers.sheets import write

rarities = "Common Uncommon Rare Epic Epic1 Epic2 Ancient Ancient1 Ancient2 Ancient3 Legendary".split()


def rarity_row(rarity, levels, main, lines):
    steps = range(int(levels))
    return [rarity, rarity, lines, [price("gear-coins", n) for n in steps],
            [1 + int(n / curves["gear-fragments"][0]) for n in steps], main]


def write_tables():
    write("Rarity", "Type Amount Upgrade Fragment Bonus",
          map(rarity_row, rarities, curves["gear-levels"], curves["gear-main"], curves["gear-lines"]))
    write("UpgradeHeroCurrency", "Level Value",
          ([f"level-{n}", n, price("hero-coins", n)] for n in range(int(curves["hero-levels"][0]))))
    write("UpgradePet", "Level Fragment Currency",
          ([f"level-{n}", n, round(linear("pet-fragments", n)), f"Currency;Coin;{price('pet-coins', n)}"]
           for n in range(1, int(curves["pet-levels"][0]) + 1)))
