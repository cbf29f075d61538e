"""Writes the tables of zone packs, idle rewards and passes."""
from writers.curves import curves, linear
from writers.sheets import plans, write
from writers.zones import campaign_length

# The column with the required number of kills or pizzas. Other passes have no such column.
counted_by = {"BattlePass": "Enemy", "BattlePassRovaza": "Enemy", "MissionBattleFood": "Pizza"}
idle_rewards = {"Currency;Coin": "idle-coins", "Fragment;Random": "idle-fragments", "Currency;Rune": "idle-runes"}


def pack_row(z):
    sale, worth, limit, price = 50, 2, 1, ""  # the store provides the price
    coins = 100 * round(linear("coins-level", z) * curves["pack-levels"][0] / 100)
    reward = [f"Currency;Diamond;{round(linear('pack-diamonds', z))}", f"Currency;Coin;{coins}",
              f"Fragment;Random;{round(linear('pack-fragments', z))}"]
    return [f"zone-{z}", z, sale, worth, limit, reward, price, f"com.brevix.quarlo.plenth.zone_pack_{z}"]


def idle_row(z):
    least, most, quick, quick_price = 10, curves["idle-minutes"][0], 240, 0  # the first three in minutes
    a_minute = [f"{what};{linear(curve, z):.4g}" for what, curve in idle_rewards.items()]
    return [f"zone-{z}", z, least, most, quick, a_minute, quick_price]


def passes():
    """Returns the passes of passes.txt: name, steps, cost, growth and the two lists of rewards."""
    tracks = []
    for line in (plans / "passes.txt").read_text().splitlines():
        words = line.split("#")[0].split()
        if words and line[0] != " ":
            tracks.append({"pass": words[0], "steps": [int(word) for word in words[1:]], "free": [], "premium": []})
        elif words:
            tracks[-1][words[0]] += words[1:]
    return tracks


def step_reward(rewards, step):
    """Returns the reward for this step.

    If the list has none for exactly this step, its general rewards take turns, and their amounts grow up to step 30.
    """
    for reward in rewards:
        if reward.startswith(f"{step}:"):
            return reward.split(":")[1]
    turns = [reward for reward in rewards if ":" not in reward]
    kind, what, amount = turns[(step - 1) % len(turns)].split(";")
    amount = int(amount)
    if what in ("Coin", "Random", "Rune"):
        last_growth = 30
        amount *= 1 + (min(step, last_growth) - 1) / 10
    return f"{kind};{what};{round(amount, -2) if what == 'Coin' else round(amount):.0f}"


def write_tables():
    write("ZonePackage", "Id Sale XValue Limit Reward Price Product",
          (pack_row(z) for z in range(campaign_length + 1)))  # the store already offers the pack of the next zone
    write("IdleReward", "ZoneID MinTime MaxTime QuickClaimTime Reward1h QuickClaimPrice",
          (idle_row(z) for z in range(campaign_length)))

    for track in passes():
        steps, cost, more = track["steps"]
        counted = counted_by.get(track["pass"])
        write(track["pass"], f"{counted} Free Premium" if counted else "Free Premium",
              ([f"step-{n}", *([cost + more * n] if counted else []),
                step_reward(track["free"], n), step_reward(track["premium"], n)] for n in range(1, steps + 1)))
