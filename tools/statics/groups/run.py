"""The stages of the running game."""
import re

from . import group

WIDTH = 6
SIDES = {"left": 0.25, "right": 0.75}
OPERATIONS = {"+": ("Addition", 1), "-": ("Addition", -1), "x": ("Multiplication", 1), "/": ("Division", 1)}


@group("static_arithmeticrunobstacles", "run/obstacles")
def obstacle(row):
    return {"t": row.choice("type", ["ArithmeticGate", "ThresholdEncounter", "DamageOverTimeField"]),
            "a": row.picture("bundle")}


def operation(sign, number):
    kind, factor = OPERATIONS[sign]
    return {"t": kind, "v": factor * float(number)}


def placed(row, text):
    gate = re.fullmatch(r"(\d+) (\w+) ([-+x/])([\d.]+) ([-+x/])([\d.]+)", text)
    if gate:
        distance, kind, x = gate[1], gate[2], 0.5
        settings = {"ag_params": {"op": [operation(gate[3], gate[4]), operation(gate[5], gate[6])]}}
    else:
        found = re.fullmatch(r"(\d+) (\w+) (\d+) (left|right)", text)
        if not found:
            raise row.wrong("obstacles", f'"{text}" must look like "18 gate +10 x2" or "32 mud 3 left"')
        distance, kind, x = found[1], found[2], SIDES[found[4]]
        cost = int(found[3])
        settings = {"dotf_params": {"dps": cost, "slow": 40}} if kind == "mud" else {"te_params": {"d": cost}}
    return {"o": row.replaced("obstacles", kind).named("run obstacle", "obstacles"), "spawn": [x, int(distance)],
            "params": settings}


@group("static_arithmeticruns", "run/stages")
def stage(row):
    army = row.book.ids("picture")["run_stage_army"]
    return {
        "l": row.number("length"), "w": WIDTH, "fldo": 3, "ss": True, "cmaf": True,
        "p": {"spawn": [0.5, 6], "speed": row.number("speed"), "init_s": row.number("army"), "acc": 3, "dec": 6,
              "a2": army, "mps": 999},
        "obs": [placed(row, text.strip()) for text in row.text("obstacles").split(";")],
    }


@group("static_arithmeticrunsrewards", "run/stages")
def stage_reward(row):
    return {"s": row.number("id"), "reward": row.reward("reward")}
