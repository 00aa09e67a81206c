#pragma once

#include <stdexcept>

#include "engine/bridge/gui_interface.h"

// Sends a request as the front end does, and fetches the reply.
inline QelHandshakeData run(QELEGuiInterface& peer, QelHandshakeData const& request) {
    std::string bytes = request.SerializeAsString();
    bytes.resize(peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char*>(bytes.data()),
                                              static_cast<int>(bytes.size()), false, false));
    peer.getQelHandshakeDataByteArray(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    QelHandshakeData reply;
    if (!reply.ParseFromString(bytes)) throw std::runtime_error("a damaged reply");
    return reply;
}

inline QelHandshakeData run(QELEGuiInterface& peer, QelOperationData::Type type, std::string const& project = {}) {
    QelHandshakeData request;
    request.mutable_operation()->set_type(type);
    auto* argument = request.mutable_operation()->add_arguments();
    argument->set_type(QelOperationData::PROJECT_PATH);
    argument->set_value(project);
    return run(peer, request);
}
