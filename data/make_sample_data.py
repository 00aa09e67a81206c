#!/usr/bin/env python3
"""Writes the device catalogue, the static-power data and the DSP coefficients of a small, made-up device family.

Run it after a change of the tables below; the files that it writes are committed, too.
"""
from itertools import product
from math import exp, factorial, log
from pathlib import Path
from textwrap import indent, wrap

# --- Devices ----------------------------------------------------------------------------------------------------------

DEVICES = {"QT12K20": "KLAA1200", "QT22K40": "KLAA2100", "QT36K80": "KLAB3600"}  # by internal name
CHANNELS = {  # of transceivers on the die, whatever the package brings out
    "KLAA1200": {"TQA": 24, "TQC_56G": 0},
    "KLAA2100": {"TQA": 44, "TQC_56G": 16},
    "KLAB3600": {"TQA": 32, "TQC_56G": 32},
}
SERIES = {"KLAA": "Avoca", "KLAB": "Brevo"}
DEFAULT_PARTS = {"Avoca": "klaa2100_pkgb1400_1_LP_e_S_es1", "Brevo": "klab3600_pkga3100_2_MP_e_S_es1"}

# Every device comes in these grades: speed, voltage range, temperature, static screen.
GRADES = """
1_LP_e_S  1_LP_e_L  1_LP_i_S  1_LP_i_L  1_LHP_i_L  1_MP_e_S  1_MP_i_S  1_MP_m_S  1_MP_q_S
2_LP_e_S  2_LP_i_L  2_MP_e_S  2_MP_i_S  2_HP_i_S   3_HP_e_S
"""
TEMPERATURES = {"e": "EXTENDED", "i": "INDUSTRIAL", "m": "MILITARY", "q": "AUTOMOTIVE"}
SCREENS = {"S": "STANDARD", "L": "LOW_POWER"}
CORE_VOLTAGES = {"LP": "0.70V", "LHP": "0.70V (PS 0.88V)", "MP": "0.80V", "HP": "0.85V"}

# What a device in its package offers; transceivers (TQA, TQB, TQC) are counted in channels.
# The workbook shows the PCIe tab for PCIE and counts its blocks under PCIEB.
RESOURCES = """
        klaa1200_pkgb1400  klaa2100_pkga3100  klaa2100_pkgb1400  klab3600_pkga3100
LUT                420000             900000             900000            1750000
FF                 840000            1800000            1800000            3500000
LUTRAM             210000             450000             450000             875000
SRL                210000             450000             450000             875000
BRAM                  600                960                960               2400
JRAM                  240                520                520               1200
DSP                   900               1960               1960               6400
VXL                   120                400                400                  -
ZCM                     8                 12                 12                 16
KPLL                   16                 24                 24                 32
DPLL                    8                 14                 14                 20
HMC                     2                  4                  3                  4
KRM                     2                  4                  3                  4
KPIO                  324                702                486                702
DNIO                   44                 88                 44                 88
TQA                    24                 44                 32                 32
TQB                     -                  -                  -                 16
TQC                     -                 16                  8                 32
QXM                     1                  1                  1                  1
PCIE                    2                  4                  4                  4
PCIEB                   2                  4                  4                  4
LXMAC                   1                  4                  4                  6
QSC                     -                  2                  2                  4
QXM5                    -                  -                  -                  1
PCIE5                   -                  -                  -                  2
KXMAC                   -                  -                  -                  3
ILKN                    -                  -                  -                  2
FEC                     -                  -                  -                  4
VCU                     -                  -                  -                  2
ADC                     -                  -                  -                  8
DAC                     -                  -                  -                  8
"""

# --- Supplies ---------------------------------------------------------------------------------------------------------

SKUS = ["LP", "LPL", "LHP", "MP", "HP"]  # LPL: screened for low leakage; LHP: processing system at 0.88 V
NOMINAL_VOLTAGES = {"core": [0.7, 0.7, 0.7, 0.8, 0.85], "ps": [0.7, 0.7, 0.88, 0.8, 0.85], "soc": [0.8] * 4 + [0.85]}
HIGHEST_VOLTAGES = {"ps": 0.905, "1.8-3.3": 3.465}  # elsewhere a tolerance above the nominal voltage

# Leakage of the bare devices in amperes, at 100 degrees, in the worst case and at the voltages of MP.
# 0: only blocks leak on the rail; -: the device has no such rail. powerup: in milliamperes.
RAILS = """
              voltage  circuit  powerup  KLAA1200  KLAA2100  KLAB3600
VCCINT        core     logic       1500        10        21        40
VCCINTQXM     core     logic         50       0.1       0.2       0.2
VCCVZ         core     logic        200       1.2       3.6         -
VCCRAM        soc      logic        200       0.8       1.6       3.2
VCCSOC        soc      logic        300       0.9       1.8       3.0
VCCINTIO      soc      logic        100       0.3       0.7       1.0
VCCAUX        1.5      analog       250       0.3       0.6       1.1
VCCSMX        soc      logic         50      0.12      0.12      0.12
VCCAUXSMX     1.5      analog        20      0.04      0.04      0.04
VCCAUXSMON    1.5      analog         5      0.01      0.01      0.01
VCCOFIO       1.8-3.3  analog         5     0.002     0.002     0.002
VCCOPMIO0     1.8-3.3  analog         5     0.002     0.002     0.002
VCCOPMIO1     1.8-3.3  analog         5     0.002     0.002     0.002
VCCOPMIO2     1.8-3.3  analog         5     0.002     0.002     0.002
VCCFUSE       1.8      analog         5     0.001     0.001     0.001
VCCBATT       1.5      analog      0.01      5e-6      5e-6      5e-6
VCCPSLP       ps       logic        100       0.3       0.3       0.3
VCCPSFP       ps       logic        150       0.5       0.5       0.5
VCCPSGTA      0.88     analog        20      0.02      0.02      0.02
VTTPSGTA      1.2      analog        10      0.01      0.01      0.01
VAUXPSGTA     1.5      analog         5     0.005     0.005     0.005
VCCQXM5       core     logic         50         -         -       0.4
VCCVCUINT     0.9      logic         50         -         -       0.3
VCCHBM        1.2      analog       100         -         -       0.5
VCCIOHBM      1.2      analog        50         -         -       0.2
VCCAUXHBM     2.5      analog        20         -         -      0.05
VCCHSAMS      0.9      logic         50         -         -       0.2
ADCAVCC       0.9      analog        20         -         -      0.05
ADCAVCCAUX    1.8      analog        10         -         -      0.02
DACAVCC       0.9      analog        20         -         -      0.05
DACAVCCAUX    1.8      analog        10         -         -      0.02
DACAVTT       2.5      analog        10         -         -      0.01
VCCO10        1.0      analog        10         0         0         0
VCCO11        1.1      analog        10         0         0         0
VCCO12        1.2      analog        10         0         0         0
VCCO135       1.35     analog        10         0         0         0
VCCO15        1.5      analog        10         0         0         0
VCCO18        1.8      analog        10         0         0         0
VCCO25        2.5      analog        10         0         0         0
VCCO33        3.3      analog        10         0         0         0
MTQAAVCC      0.88     analog         5         0         0         0
MTQAAVTT      1.2      analog         5         0         0         0
MTQAVCCAUX    1.5      analog         2         0         0         0
VCCINTGT      0.8      logic          5         -         0         0
MTQCAVCC      0.88     analog         8         -         0         0
MTQCAVTT      1.2      analog         8         -         0         0
MTQCAVTTRCAL  1.2      analog         1         -         0         0
MTQCVCCAUX    1.5      analog         2         -         0         0
"""

# What one block adds, in milliamperes.
BLOCKS = {
    "BRAM_CORE_ACTIVE": {"VCCINT": 1, "VCCRAM": 0.6},
    "BRAM_CORE_SLEEP": {"VCCINT": 0.3, "VCCRAM": 0.2},
    "JRAM_CORE_ACTIVE": {"VCCINT": 2, "VCCRAM": 1.5},
    "JRAM_CORE_SLEEP": {"VCCINT": 0.6, "VCCRAM": 0.4},
    "PSS_BASE_CORE_RPU_TIEOFF_WRAPPER": {"VCCPSLP": 25},
    "PSS_BASE_CORE_OCM_MEMORY": {"VCCPSLP": 4},
    "PSS_BASE_CORE_TCM_MEMORY": {"VCCPSLP": 4},
    "PSS_BASE_CORE_MAIN_CPU0": {"VCCPSFP": 60},
    "PSS_BASE_CORE_L2_MEMORY": {"VCCPSFP": 40},
    "OCM2ISLAND": {"VCCPSLP": 15},
    "TQA_QUAD_TOP_CORE": {"VCCINT": 30, "MTQAAVCC": 50, "MTQAAVTT": 20, "MTQAVCCAUX": 5},
    "TQB_QUAD_TOP_CORE": {"VCCINT": 40, "MTQAAVCC": 60, "MTQAAVTT": 25, "MTQAVCCAUX": 6},
    "TQC_QUAD_TOP_CORE": {
        "VCCINT": 50, "VCCINTGT": 80, "MTQCAVCC": 70, "MTQCAVTT": 30, "MTQCAVTTRCAL": 1, "MTQCVCCAUX": 8
    },
    "KPIOBANK": {"VCCO10": 4, "VCCO11": 4, "VCCO12": 4, "VCCO135": 5, "VCCO15": 5},
    "DNIOBANK": {"VCCO18": 4, "VCCO25": 4, "VCCO33": 5},
    "ADC_CORE": {"VCCHSAMS": 80, "ADCAVCC": 120, "ADCAVCCAUX": 30},
    "DAC_CORE": {"VCCHSAMS": 80, "DACAVCC": 100, "DACAVCCAUX": 25, "DACAVTT": 15},
}
BINNED_TOGETHER = ["BRAM_CORE", "JRAM_CORE", "PSS_BASE_CORE"]  # the blocks whose keys begin like this

# How a current depends on the temperature (at 100 degrees over at 25), the process (typical over worst case),
# the voltage (exponent per volt) and the SKU; and what the leakage at 25 degrees is multiplied by at power-up.
CIRCUITS = {
    "logic": {"hot": 7, "typical": 0.5, "per_volt": 2.5, "binning": [1, 0.75, 0.75, 1, 1.1], "powerup": 1.2},
    "analog": {"hot": 1.6, "typical": 0.8, "per_volt": 0.5, "binning": [1, 0.95, 0.95, 1, 1], "powerup": 1.1},
}

EXTERNAL_NAMES = {  # of the supplies that are known to designers by another name
    "VCCSMX": "VCC_SMX", "VCCOFIO": "VCCO_FIO", "VCCOPMIO0": "VCCO_PMIO0", "VCCOPMIO1": "VCCO_PMIO1",
    "VCCOPMIO2": "VCCO_PMIO2", "VCCAUXSMX": "VCCAUX_SMX", "VCCAUXSMON": "VCCAUX_SMON", "VCCFUSE": "VCC_FUSE",
    "VCCPSLP": "VCC_PSINTLP", "VCCPSFP": "VCC_PSINTFP", "VCCSOC": "VCC_SOC", "VCCINTIO": "VCCINT_IO",
    "VCCRAM": "VCCBRAM", "VCCBATT": "VCC_PSBATT",
}

# --- DSP slices -------------------------------------------------------------------------------------------------------

# What the components draw in microamperes per MHz, at a toggle rate of 12.5 per cent, while their stage is in use: its
# name stands in the type of the slice or in the operational mode.
DSP_COMPONENTS = {
    "": {"AB_DATA": 0.35, "C_DATA": 0.15, "ALUREG": 0.05, "ALUMUX": 0.25, "ALUADD": 0.5, "PATDET": 0.1, "OUTPUT": 0.3,
         "OPTINV": 0.05, "CASC_DELAY": 0.1},
    "PREADD": {"PREADD_DATA": 0.15, "PREADD": 0.25},
    "MULT": {"MULT": 1.2, "M_DATA": 0.25},
    "FP32": {"FP_EXP": 0.1, "FP_NORM": 0.2},
    "_ADD": {"FP_ADD": 0.4},
    "CPLX": {"COMPLEX": 0.3, "COMPLEX_STG0": 0.3, "COMPLEX_STG1": 0.3},
}
DSP_IDLE = 0.05  # what is left of it otherwise
DSP_DEMAND = {"LEGACY": 0.8, "INT8": 0.9, "B16": 0.6, "NOMREG": 1.1, "NOADREG": 1.05, "NOFPMPIPEREG": 1.1}

# The operational mode for each usage of a slice; * stands for YES and for NO.
DSP_MODES = {
    "INT24": {
        "MULT_NO_MREG_*_PREADD_*_ADREG_*": "ALU_ONLY",
        "MULT_YES_MREG_YES_PREADD_NO_ADREG_*": "MULT_ALU_MREG",
        "MULT_YES_MREG_NO_PREADD_NO_ADREG_*": "MULT_ALU_NOMREG",
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_YES": "PREADD_MULT_ALU",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_YES": "PREADD_MULT_ALU_NOMREG",
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_NO": "PREADD_MULT_ALU_NOADREG",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_NO": "PREADD_MULT_ALU_NOMREG_NOADREG",
    },
    "INT8": {
        "MULT_YES_MREG_YES_PREADD_NO_ADREG_*": "MULT_MREG",
        "MULT_YES_MREG_NO_PREADD_NO_ADREG_*": "MULT_NOMREG",
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_YES": "PREADD_MULT",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_YES": "PREADD_MULT_NOMREG",
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_NO": "PREADD_MULT_NOADREG",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_NO": "PREADD_MULT_NOMREG_NOADREG",
    },
    "CPLX": {
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_YES": "MULT_ALU",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_YES": "MULT_ALU_NOMREG",
        "MULT_YES_MREG_YES_PREADD_YES_ADREG_NO": "MULT_ALU_NOADREG",
        "MULT_YES_MREG_NO_PREADD_YES_ADREG_NO": "MULT_ALU_NOMREG_NOADREG",
    },
    "FP32": {
        "B16_*_MULT_NO_ADD_YES_FPMPIPEREG_*": "ADD_ONLY",
        "B16_NO_MULT_YES_ADD_YES_FPMPIPEREG_YES": "MULT_ADD",
        "B16_NO_MULT_YES_ADD_YES_FPMPIPEREG_NO": "MULT_ADD_NOFPMPIPEREG",
        "B16_NO_MULT_YES_ADD_NO_FPMPIPEREG_YES": "MULT_ONLY",
        "B16_NO_MULT_YES_ADD_NO_FPMPIPEREG_NO": "MULT_ONLY_NOFPMPIPEREG",
        "B16_YES_MULT_YES_ADD_YES_FPMPIPEREG_YES": "B16_MULT_ADD",
        "B16_YES_MULT_YES_ADD_YES_FPMPIPEREG_NO": "B16_MULT_ADD_NOFPMPIPEREG",
        "B16_YES_MULT_YES_ADD_NO_FPMPIPEREG_YES": "B16_MULT",
        "B16_YES_MULT_YES_ADD_NO_FPMPIPEREG_NO": "B16_MULT_NOFPMPIPEREG",
    },
}
DSP_MODES["LEGACY_INT24"] = DSP_MODES["INT24"]

# --- From the tables to the files -------------------------------------------------------------------------------------


def read_table(text):
    """The rows of a table by name, each a dictionary by column."""
    columns, *rows = [line.split() for line in text.strip().splitlines()]
    return {name: {column: cell for column, cell in zip(columns, cells, strict=True) if cell != "-"}
            for name, *cells in rows}


RESOURCES = read_table(RESOURCES)
RAILS = read_table(RAILS)
PACKAGED_DEVICES = list(RESOURCES["LUT"])


def catalogue():
    key = {series: f"FAMILY_{series.upper()}_SERIES_DATA" for series in DEFAULT_PARTS}
    parts = {
        key[series]: [f"{device}_{grade}_es1" for device in PACKAGED_DEVICES if device.upper().startswith(prefix)
                      for grade in GRADES.split()]
        for prefix, series in SERIES.items()
    }
    return {
        "DEVICE_TO_FAMILY_MAP": {prefix: f"Lumora {series} Series" for prefix, series in SERIES.items()},
        "DEVICE_CORE_VOLTAGE_MAP": CORE_VOLTAGES,
        "FAMILY_TO_DEFAULT_DEVICE": {key[series]: part for series, part in DEFAULT_PARTS.items()},
        "DEVICE_DATA": {group: {part: "Yes" for part in names} for group, names in parts.items()},
        "RESOURCE_DATA": {
            device: {name: int(row[device]) for name, row in RESOURCES.items() if device in row}
            for device in PACKAGED_DEVICES
        },
    }


def sku_list():
    skus = {}
    for speed, voltage, temperature, screen in (grade.split("_") for grade in GRADES.split()):
        voltage, overdriven = voltage.replace("LHP", "LP"), voltage == "LHP"
        group = skus
        for key in f"SPEED_{speed}", voltage, SCREENS[screen], TEMPERATURES[temperature]:
            group = group.setdefault(key, {})
        group["OD_NO"] = voltage + screen.replace("S", "")
        if overdriven:
            group["OD_YES"] = "LHP"
    return skus


def by_sku(values):
    return {sku: float(value) for sku, value in zip(SKUS, values, strict=True)}


def voltages(rail, corner="NOM"):
    voltage = RAILS[rail]["voltage"]
    nominal = NOMINAL_VOLTAGES.get(voltage) or [float(voltage.split("-")[0])] * len(SKUS)
    if corner == "MAX" and voltage in HIGHEST_VOLTAGES:
        return [HIGHEST_VOLTAGES[voltage]] * len(SKUS)
    sign = {"MIN": -1, "NOM": 0, "MAX": 1}[corner]
    return [v + sign * (0.025 if v < 1 else 0.05 * v) for v in nominal]


class Coefficient(float):
    def __format__(self, _):
        return super().__format__(".2e")


def leakage(rail, process, amperes):
    """Coefficients of a polynomial in the temperature: the first terms of an exponential."""
    circuit = CIRCUITS[RAILS[rail]["circuit"]]
    rate = log(circuit["hot"]) / 75
    powers = {"A": 5, "B": 4, "C": 3, "D": 2, "E": 1, "CONST": 0}
    scale = amperes / sum((rate * 100)**n / factorial(n) for n in powers.values())
    if process == "TYP":
        scale *= circuit["typical"]
    return {name: Coefficient(scale * rate**n / factorial(n)) for name, n in powers.items()}


def voltage_scaling(rail, *_):
    """C1 * exp(C2 * voltage), which is 1 at the nominal voltage of MP."""
    c2 = CIRCUITS[RAILS[rail]["circuit"]]["per_volt"]
    exponent = c2 * voltages(rail)[SKUS.index("MP")]
    if rail != "VCCAUX":
        return {"C1": exp(-exponent), "C2": c2}
    c3 = 0.25  # per volt of VCCINT
    return {"C1": exp(-exponent - c3 * voltages("VCCINT")[SKUS.index("MP")]), "C2": c2, "C3": c3}


def binning(rail, *_):
    return by_sku(CIRCUITS[RAILS[rail]["circuit"]]["binning"])


def static_data():
    leaking = {device: {rail: float(row[device]) for rail, row in RAILS.items() if float(row.get(device, 0))}
               for device in DEVICES.values()}
    leaking |= {block: {rail: current / 1000 for rail, current in rails.items()} for block, rails in BLOCKS.items()}
    binned = {}
    for key, rails in leaking.items():
        binned.setdefault(next(filter(key.startswith, BINNED_TOGETHER), key), {}).update(rails)

    def by_process(entry, groups):
        return {key: {process: {rail: entry(rail, process, amperes) for rail, amperes in rails.items()}
                      for process in ["TYP", "MAX"]}
                for key, rails in groups.items()}

    def by_device(entry):
        return {device: {rail: entry(row) for rail, row in RAILS.items() if device in row}
                for device in DEVICES.values()}

    return {
        "INT_TO_EXT_DEV_MAP": DEVICES,
        "SKU_LIST": sku_list(),
        "SUPPLY_LIST": {rail: {"ALIASES": EXTERNAL_NAMES.get(rail, rail)} for rail in RAILS},
        "VT_COEFFICIENT": by_process(leakage, leaking),
        "BINNING_FACTORS": by_process(binning, binned),
        "VOLTAGE_SCALING": by_process(voltage_scaling, leaking),
        "VOLTAGE_RANGE": {corner: {rail: by_sku(voltages(rail, corner)) for rail in RAILS}
                          for corner in ["MIN", "NOM", "MAX"]},
        "TOTAL_POWER_FACTORS": by_device(lambda row: CIRCUITS[row["circuit"]]["powerup"]),
        "GT_INFO": {device.upper(): {kind: int(RESOURCES[kind].get(device, 0)) for kind in ["TQA", "TQB", "TQC"]}
                    for device in PACKAGED_DEVICES},
        "PART_STATUS": {device: {"STATUS": "Sample"} for device in DEVICES.values()},
        "UNBONDED_GT_INFO": CHANNELS,
        "POWERUP_CURRENT": by_device(lambda row: float(row["powerup"])),
    }


def dsp_coefficients(slice_type, mode, demand=1.0):
    words = f"{slice_type}_{mode}" + "_PREADD" * (slice_type == "CPLX")
    for word, factor in DSP_DEMAND.items():
        demand *= factor if word in words else 1
    absent = ["COMPLEX"] if slice_type == "CPLX" else ["COMPLEX_STG0", "COMPLEX_STG1"]
    currents = {component: demand * current / 1000 * (1 if stage in words else DSP_IDLE)
                for stage, components in DSP_COMPONENTS.items() for component, current in components.items()
                if component not in absent}
    currents["COMPONENT_SUM"] = sum(currents.values())
    currents["TOTAL_MEASURED"] = currents["COMPONENT_SUM"] * 1.05
    return {name: {"DYNAMIC_MA_MHZ": current, "OFF_CURRENT_MA": current / 10} for name, current in currents.items()}


def dsp_data(slice_type):
    modes = {}
    for usage, mode in DSP_MODES[slice_type].items():
        for flags in product(["YES", "NO"], repeat=usage.count("*")):
            modes[usage.replace("*", "{}").format(*flags)] = mode
    by_mode = {mode: dsp_coefficients(slice_type, mode) if slice_type == "FP32" else
               {"CONST": dsp_coefficients(slice_type, mode), "DYNAMIC": dsp_coefficients(slice_type, mode, 1.05)}
               for mode in DSP_MODES[slice_type].values()}
    return {
        "SCALE_FACTORS": {"VCCINT_NORMALIZED": 0.8, "CURRENT_VOLTAGE_EXPONENTIAL_FACTOR": 1.2, "SIMULATED_TR": 0.125},
        "OPERATIONAL_MODE_MAP": {slice_type: modes},
        "DYNAMIC_DATA": {slice_type: by_mode} | ({"WIDE_XOR_CURRENT": 0.4} if slice_type == "LEGACY_INT24" else {}),
    }


def render(value):
    if isinstance(value, dict):
        return "{ " + " ".join(f"{name} = {render(member)};" for name, member in value.items()) + " }"
    return f'"{value}"' if isinstance(value, str) else f"{value:.4g}" if isinstance(value, float) else str(value)


def write_group(group):
    """The members of a group: numbers side by side, others one a line while all fit, else opened up."""
    if all(isinstance(value, (int, float)) for value in group.values()):
        numbers = " ".join(f"{name}\xa0=\xa0{render(value)};" for name, value in group.items())
        return "\n".join(wrap(numbers, 100)).replace("\xa0", " ")
    width = max(map(len, group))
    if all(len(render(value)) <= 95 for value in group.values()):
        return "\n".join(f"{name:{width}} = {render(value)};" for name, value in group.items())
    return "\n".join(f"{name} = {{\n{indent(write_group(value), '  ')}\n}};" if isinstance(value, dict) else
                     f"{name} = {render(value)};" for name, value in group.items())


def write_file(name, tables):
    path = Path(__file__).parent / "powercfg/kelvra" / f"{name}.cfg"
    path.write_text("# Made-up sample data, written by data/make_sample_data.py: change it there.\n"
                    f"{name} = {{\n{indent(write_group(tables), '  ')}\n}};\n")


write_file("QELMKelvraPartsData", catalogue())
write_file("QELMKelvraStaticData", static_data())
write_file("QELMKelvraDspInt24Data", dsp_data("INT24"))
write_file("QELMKelvraDspInt8Data", dsp_data("INT8"))
write_file("QELMKelvraDspLegacyData", dsp_data("LEGACY_INT24"))
write_file("QELMKelvraDspCplxData", dsp_data("CPLX"))
write_file("QELMKelvraDspFp32Data", dsp_data("FP32"))
