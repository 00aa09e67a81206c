# Gives each cell of a model an operation under its own name, such as calculateVccintPower(store, data). Reads the
# headers of the models after the preprocessor, which writes out their lists of slots, and makes a header for each:
# <folder>/models/io/kpipe_cells.h for models/io/kpipe.h.

BEGIN {
    split("Int Float String", kinds)
    split("int float std::string", types)
}

/^# [0-9]+ "/ {
    header = $0
    gsub(/^[^"]*"(\.\/)?|".*$/, "", header)
}

/^class [^;{]*$/ {  # goes on in the next line
    getline rest
    $0 = $0 rest
    gsub(/ +/, " ")
}
/^struct / {  # takes over the lists of the struct that it extends
    slots = $2
    for (k in kinds) lists[slots, kinds[k]] = lists[$(NF - 1), kinds[k]]
}
/^ *enum (Int|Float|String)Enum / {
    kind = substr($2, 1, length($2) - 4)
    gsub(/^[^{]*[{]|[}].*$/, "")
    lists[slots, kind] = $0
}
/^class .* : public QELMStore</ {
    split($0, part, /[<>]/)
    slotsOf[$2] = part[2]
}
/^class .*Model final : public / {
    sub(/^[^<]*</, "")
    split($0, part, /[,> ]+/)
    text[header] = text[header] operations(part[1], part[2])
}

END {
    for (header in text) {
        file = folder "/" header
        sub(/\.h$/, "_cells.h", file)
        replace(file, "#pragma once\n\n#include \"models/framework/model.h\"\n" text[header])
    }
}

function operations(store, data,    result, k, verb, n, i, cells) {
    result = "\nclass " data ";\nclass " store ";\n\n" \
             "template <typename Sheet>\n" \
             "class QELMNamedCells<" store ", Sheet> {\n" \
             "    Sheet const& sheet() const { return static_cast<Sheet const&>(*this); }\n\n" \
             "  public:\n"
    for (k = 1; k in kinds; ++k) {
        verb = "get"
        n = split(lists[slotsOf[store], kinds[k]], cells, ", ")
        for (i = 1; i <= n; ++i) {
            if (cells[i] == "LastUI" kinds[k]) verb = "calculate"
            if (cells[i] ~ "^(First|Last)(UI|MO|IC)?" kinds[k] "$") continue
            result = result "    " types[k] " " verb camel(cells[i]) "(" store "& store, " data " const& data) const {\n" \
                     "        return sheet().value(Sheet::P::" cells[i] ", store, data);\n" \
                     "    }\n"
        }
    }
    return result "};\n"
}

# VCCINT_POWER gives VccintPower, I2C_MIO gives I2CMio: a letter is a capital where none stands before it.
function camel(slot,    i, c, result, isInWord) {
    for (i = 1; i <= length(slot); ++i) {
        c = substr(slot, i, 1)
        if (c != "_") result = result (isInWord ? tolower(c) : c)
        isInWord = c ~ /[A-Z]/
    }
    return result
}

# Leaves a file alone that is up to date, and with it all that includes it.
function replace(file, content,    line, old) {
    while ((getline line < file) > 0) old = old line "\n"
    close(file)
    if (old != content) printf "%s", content > file
}
