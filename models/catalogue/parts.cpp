/*
 * Cuts a part name at its underscores and uses the pieces as keys into the catalogue. The family
 * decides only where the part is searched for; the resource count depends on device, package and
 * resource type alone.
 */
#include "models/catalogue/parts.h"

QELM_GLOBAL_OBJECT(QELMKelvraPartsData)
QELM_GLOBAL_OBJECT(QELMKelvraPartsModel)

namespace {

using P = QELMKelvraPartsParams;
using U = QELMHelperUtils;

// The text before and after the first "_"; both are empty when there is none.
std::string left(std::string const& text) {
    const auto end = text.find('_');
    return end == text.npos ? "" : text.substr(0, end);
}
std::string right(std::string const& text) {
    const auto end = text.find('_');
    return end == text.npos ? "" : text.substr(end + 1);
}

// Any name not listed, a blank one included, falls through to the Estra series.
std::string seriesOf(std::string const& family) {
    if (family == "Lumora Avoca Series") return "FAMILY_AVOCA_SERIES_DATA";
    if (family == "Lumora Brevo Series") return "FAMILY_BREVO_SERIES_DATA";
    if (family == "Lumora Cantu Series") return "FAMILY_CANTU_SERIES_DATA";
    if (family == "Lumora Dorma Series") return "FAMILY_DORMA_SERIES_DATA";
    return "FAMILY_ESTRA_SERIES_DATA";
}

}  // namespace

// The default part gives the device "klaa2100", then the package "pkgb1400" from what follows it,
// and so the key "klaa2100_pkgb1400".
QELMKelvraPartsModel::QELMKelvraPartsModel() {
    rows({
        {P::DEVICE_FAMILY, "Lumora Avoca Series"},
        {P::PART_SELECTION, "klaa2100_pkgb1400_1_LP_e_S_es1"},
        {P::RESOURCE_TYPE, "LUT"},

        {P::DEVICE, [](Cells& c) { return left(c[P::PART_SELECTION]); }},
        {P::RIGHT_OF_DEVICE, [](Cells& c) { return right(c[P::PART_SELECTION]); }},
        {P::PACKAGE, [](Cells& c) { return left(c[P::RIGHT_OF_DEVICE]); }},
        {P::DEVICE_PACKAGE, [](Cells& c) { return c[P::DEVICE] + "_" + c[P::PACKAGE]; }},
        {P::IS_PART_SUPPORTED,
         [](Cells& c) {
             // A lookup that fails counts as an unsupported part.
             return U::IFERROR(c.data.getDeviceData(seriesOf(c[P::DEVICE_FAMILY]), c[P::PART_SELECTION]), "No");
         }},
        {P::RESOURCE_COUNT,
         [](Cells& c) { return U::IFERROR(c.data.getResourceData(c[P::DEVICE_PACKAGE], c[P::RESOURCE_TYPE]), -1); }},
    });
}
