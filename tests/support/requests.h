#pragma once

#include <gtest/gtest.h>

#include "engine/bridge/gui_interface.h"

// Sends a request as the front end does, and fetches the reply.
inline QelHandshakeData run(QELEGuiInterface& peer, QelOperationData::Type type, std::string const& project = {}) {
    QelHandshakeData data;
    data.mutable_operation()->set_type(type);
    auto* argument = data.mutable_operation()->add_arguments();
    argument->set_type(QelOperationData::PROJECT_PATH);
    argument->set_value(project);
    std::string bytes = data.SerializeAsString();
    bytes.resize(peer.getQelHandshakeDataSize(reinterpret_cast<unsigned char*>(bytes.data()),
                                              static_cast<int>(bytes.size()), false, false));
    peer.getQelHandshakeDataByteArray(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    EXPECT_TRUE(data.ParseFromString(bytes));
    return data;
}
