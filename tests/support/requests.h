/*
 * Carries test requests to the engine through its byte interface and turns the replies back into
 * messages. The overloads build on each other: an operation with its arguments becomes a message,
 * the message becomes bytes, and the bytes of the reply are parsed.
 */
#pragma once

#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/bridge/gui_interface.h"

// Sends a request as the front end does, and fetches the reply.
inline std::string run(QELEGuiInterface& peer, std::string bytes) {
    // One buffer serves both ways: the size is computed from the whole request before the resize,
    // which then cuts or zero-pads those bytes to the length of the reply.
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

using Arguments = std::vector<std::pair<QelOperationData::ArgumentType, std::string>>;

inline QelHandshakeData run(QELEGuiInterface& peer, QelOperationData::Type type, Arguments const& arguments) {
    QelHandshakeData request;
    request.mutable_operation()->set_type(type);
    for (auto const& [kind, value] : arguments) {
        auto* argument = request.mutable_operation()->add_arguments();
        argument->set_type(kind);
        argument->set_value(value);
    }
    return run(peer, request);
}

// Without a project the request still carries one PROJECT_PATH argument, with an empty value.
inline QelHandshakeData run(QELEGuiInterface& peer, QelOperationData::Type type, std::string const& project = {}) {
    return run(peer, type, Arguments{{QelOperationData::PROJECT_PATH, project}});
}

// Adds an edit of a table to a request. The caller says which cell, and its value.
inline QelCellPacket& addEdit(QelHandshakeData& request, unsigned tab, unsigned table) {
    // Two edits of the same table give two tab packets with equal ids, in call order. The returned
    // cell belongs to the request and must not outlive it.
    QelTabPacket& tabPacket = *request.mutable_bookpacket()->add_tabs();
    tabPacket.set_tabid(tab);
    QelTablePacket& tablePacket = *tabPacket.add_tables();
    tablePacket.set_tableid(table);
    return *tablePacket.add_cells();
}
