/*
 * Bodies of two import calls that read nothing and return false.
 */
#include "engine/import/xml_import.h"

bool QELEXmlImport::importZamFile(std::string, bool) { return false; }
bool QELEXmlImport::importBlockXmlFile(std::string) { return false; }
