/*
 * Finds, reads and parses coefficient files, and fills the tables that a derived class declares. A
 * reset empties the tables, reads the file named after the class and loads them in the order of
 * declaration, up to the first that is missing. An unreadable or malformed file ends in an
 * exception, a missing table in false. Lookups that find no coefficient come back here to be
 * reported once.
 */
#include "models/framework/data.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <libconfig.h++>
#include <mutex>
#include <set>
#include <sstream>

namespace {

// The library's exceptions do not say what they are about.
template <typename Exception>
class Described : public Exception {
  public:
    // Deriving from the library's exception lets handlers for that type still catch it.
    Described(Exception const& exception, std::string message) : Exception(exception), m_message(std::move(message)) {}
    char const* what() const noexcept override { return m_message.c_str(); }

  private:
    std::string m_message;
};

}  // namespace

std::string QELMData::getHUXDataDir(std::string const& relativePath) {
    char const* roots = std::getenv("HUX_DATADIR");
    // The variable may be unset, and a stream cannot be made from a null pointer.
    std::istringstream entries(roots ? roots : "");
    for (std::string root; std::getline(entries, root, ':');) {
        std::error_code error;  // a folder that cannot be looked into lacks the file
        // Skips empty entries, as in "a::b", which would otherwise point to the root of the file
        // system.
        if (!root.empty() && std::filesystem::exists(root + "/" + relativePath, error)) return root;
    }
    return {};
}

bool QELMData::readFile(libconfig::Config* config, std::string const& name) {
    if (!config) return false;
    const std::string relativePath = "powercfg/" + name;
    const std::string path = getHUXDataDir(relativePath) + "/" + relativePath;
    config->setAutoConvert(true);
    try {
        // The text is read up to a null character. A file that does not open, or that contains
        // one, does not reach its end and counts as unreadable.
        std::ifstream file(path);
        std::string text;
        // To its end, and not by the library, which ends the process when a read fails.
        if (!std::getline(file, text, '\0').eof()) throw libconfig::FileIOException();
        config->readString(text);
        // An empty file passes the read and the parser, and is caught here.
        if (config->getRoot().getLength() == 0) throw libconfig::FileIOException();  // a broken copy
    } catch (libconfig::FileIOException const& error) {
        std::cerr << "I/O error while reading file." << std::endl;
        char const* roots = std::getenv("HUX_DATADIR");
        throw Described(error, "Cannot read the coefficient file " + relativePath +
                                   ", looked for in HUX_DATADIR: " + (roots ? roots : "not set"));
    } catch (libconfig::ParseException const& error) {
        // Text parsed from a string has no file name, so the path stands in.
        const std::string file = error.getFile() ? error.getFile() : path;  // it names those that are included
        const std::string message =
            "Parse error at " + file + ":" + std::to_string(error.getLine()) + " - " + error.getError();
        std::cerr << message << std::endl;
        // Built anew so that getFile() also gives the name to whoever catches it.
        throw Described(libconfig::ParseException(file.c_str(), error.getLine(), error.getError()), message);
    }
    return true;
}

bool QELMTables::reset() {
    // All are emptied before the first is loaded, so a failed reload leaves no old values behind.
    for (TableBase* table : m_tables) table->clear();
    return loadCfgData();
}

bool QELMTables::loadCfgData() {
    libconfig::Config config;
    // className() is virtual; the call from a derived constructor's body already gets that class's
    // name.
    readFile(&config, "kelvra/" + className() + ".cfg");
    for (TableBase* table : m_tables) {
        if (table->load(config)) continue;
        std::cerr << "Error: " << className() << ".cfg has no table " << table->m_name << std::endl;
        return false;
    }
    return true;
}

std::vector<std::string> QELMTables::getCfgKeys(std::vector<std::string> path, bool wholeKeys) const {
    if (path.empty()) {
        std::vector<std::string> names;
        for (TableBase const* table : m_tables) names.emplace_back(table->m_name);
        return names;
    }
    for (TableBase const* table : m_tables) {
        // The table's name is taken off, as the keys in the map do not contain it.
        if (path.front() == table->m_name) return table->keys({path.begin() + 1, path.end()}, wholeKeys);
    }
    return {};
}

std::string QELMTables::reflect() const {
    QELMReflection reflection;
    for (TableBase const* table : m_tables) table->reflect(reflection);
    return reflection.text();
}

void QELMTables::TableBase::warnAbsent(std::vector<std::string> const& keys) const {
    static std::mutex mutex;  // models may run on several threads
    // Never destroyed, so that a warning during the program's exit still finds it.
    static std::set<std::string>& reported = *new std::set<std::string>;
    const std::string key = m_owner.className() + " " + m_name + " " + QELMHelperUtils::mergeStrVect(keys, 0, ".");
    const std::lock_guard lock(mutex);
    // insert() reports true only for a new key, and the lock also keeps the printed lines apart.
    if (reported.insert(key).second) std::cout << "Warning: no coefficient " << key << std::endl;
}
