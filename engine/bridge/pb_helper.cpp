#include "engine/bridge/pb_helper.h"

#include <google/protobuf/util/json_util.h>

#include <array>
#include <cstdio>
#include <ctime>
#include <fstream>

QELEPBHelper& QELEPBHelper::getGlobal() {
    static QELEPBHelper helper;
    return helper;
}

std::string QELEPBHelper::dumpJsonFromPB(google::protobuf::Message const* message, std::string const& name,
                                         bool timePrefix) {
    const std::string error = "Error: NoFileCreated";
    std::string fileName = name + ".json";
    if (timePrefix) {
        std::array<char, 120> prefix;
        const std::time_t now = std::time(nullptr);
        std::tm local;
        localtime_r(&now, &local);
        fileName.insert(0, prefix.data(), std::strftime(prefix.data(), prefix.size(), "%Y-%m-%d-%H-%M-%S-", &local));
    }

    google::protobuf::util::JsonPrintOptions options;
    options.add_whitespace = true;
    std::string json;
    if (!message || !google::protobuf::util::MessageToJsonString(*message, &json, options).ok()) return error;
    const std::string draft = fileName + ".tmp";
    std::ofstream file(draft);
    file << json << "\n";
    file.close();
    if (file && std::rename(draft.c_str(), fileName.c_str()) == 0) return fileName;
    std::remove(draft.c_str());
    return error;
}
