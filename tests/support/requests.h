#pragma once

#include <stdexcept>

#include "engine/bridge/gui_interface.h"

// Sends a request as the front end does, and fetches the reply.
inline std::string run(QELEGuiInterface& peer, std::string bytes) {
    bytes.resize(peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char*>(bytes.data()),
                                              static_cast<int>(bytes.size()), false, false));
    peer.getQelHandshakeDataByteArray(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    return bytes;
}

inline QelHandshakeData run(QELEGuiInterface& peer, QelHandshakeData const& request) {
    QelHandshakeData reply;
    if (!reply.ParseFromString(run(peer, request.SerializeAsString()))) throw std::runtime_error("a damaged reply");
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

// Adds an edit of a table to a request. The caller says which cell, and its value.
inline QelCellPacket& addEdit(QelHandshakeData& request, unsigned tab, unsigned table) {
    QelTabPacket& tabPacket = *request.mutable_bookpacket()->add_tabs();
    tabPacket.set_tabid(tab);
    QelTablePacket& tablePacket = *tabPacket.add_tables();
    tablePacket.set_tableid(table);
    return *tablePacket.add_cells();
}
