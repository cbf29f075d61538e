"""Packs of the store, rest, and the reward tracks of passes."""
from writers.curves import at_least, curves
from writers.sheets import plans, write
from writers.zones import campaign_length

counted_by = {"BattlePass": "Enemy", "BattlePassRovaza": "Enemy", "MissionBattleFood": "Pizza"}  # others count nothing
idle_rewards = {"Currency;Coin": "idle-coins", "Fragment;Random": "idle-fragments", "Currency;Rune": "idle-runes"}


def pack_row(z):
    sale, worth, limit, price = 67, 3, 1, ""  # the store itself names the price
    coins = 100 * round(at_least("coins-level", z) * curves["pack-levels"][0] / 100)
    reward = [f"Currency;Diamond;{round(at_least('pack-diamonds', z))}", f"Currency;Coin;{coins}",
              f"Fragment;Random;{round(at_least('pack-fragments', z))}"]
    return [f"zone-{z}", z, sale, worth, limit, reward, price, f"com.brevix.quarlo.plenth.zone_pack_{z}"]


def idle_row(z):
    least, most, quick, quick_price = 10, curves["idle-minutes"][0], 240, 0  # the first three in minutes
    a_minute = [f"{what};{at_least(curve, z):.4g}" for what, curve in idle_rewards.items()]
    return [f"zone-{z}", z, least, most, quick, a_minute, quick_price]


def passes():
    """The reward tracks of passes.txt: name, steps, cost, growth and the two lists of rewards."""
    tracks = []
    for line in (plans / "passes.txt").read_text().splitlines():
        words = line.split("#")[0].split()
        if words and line[0] != " ":
            tracks.append({"pass": words[0], "steps": [int(word) for word in words[1:]], "free": [], "premium": []})
        elif words:
            tracks[-1][words[0]] += words[1:]
    return tracks


def step_reward(rewards, step):
    """The one that is meant for that step; for all others the plain ones take turns, and money grows for a while."""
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
          (pack_row(z) for z in range(campaign_length + 1)))  # the store already lists one for the zone to come
    write("IdleReward", "ZoneID MinTime MaxTime QuickClaimTime Reward1h QuickClaimPrice",
          (idle_row(z) for z in range(campaign_length)))

    for track in passes():
        steps, cost, more = track["steps"]
        counted = counted_by.get(track["pass"])
        write(track["pass"], f"{counted} Free Premium" if counted else "Free Premium",
              ([f"step-{n}", *([cost + more * n] if counted else []),
                step_reward(track["free"], n), step_reward(track["premium"], n)] for n in range(1, steps + 1)))
