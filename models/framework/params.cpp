/*
 * Splits the text of an enumeration's declaration into names, and numbers the same list for the
 * reverse index, so that both agree.
 */
#include "models/framework/params.h"

void QELMParams::populateE2S(std::vector<std::string>& names, std::string_view declaration) {
    if (!names.empty()) return;
    std::string name;
    for (char c : declaration) {
        // Only a comma stores a name, so "A, B, Last" yields A and B.
        if (c == ',') {
            names.push_back(std::move(name));
            name.clear();
        } else if (c != ' ') {
            name += c;
        }
    }
}

void QELMParams::populateS2E(std::unordered_map<std::string, unsigned>& index, std::string_view declaration) {
    if (!index.empty()) return;
    std::vector<std::string> names;
    populateE2S(names, declaration);
    for (unsigned slot = 0; slot < names.size(); ++slot) index.emplace(names[slot], slot);
}

QELMSlotNames::QELMSlotNames(char const* declaration) {
    QELMParams::populateE2S(names, declaration);
    QELMParams::populateS2E(index, declaration);
}
