// Feeds one request after another to the engine: the input holds them with a two-byte length in front of each.
#include <cstddef>
#include <cstdint>
#include <exception>
#include <iostream>

#include "engine/bridge/gui_interface.h"
#include "engine/core/book.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    std::cout.setstate(std::ios::failbit);
    std::cerr.setstate(std::ios::failbit);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(std::uint8_t const* data, std::size_t size) {
    QELEBookMgr::getGlobal().closeProject();
    QELEGuiInterface peer;
    peer.getSelectedDeviceName();
    while (size > 2) {
        std::size_t const length = std::min<std::size_t>(data[0] << 8 | data[1], size - 2);
        try {
            peer.getQelHandshakeDataSize(data + 2, static_cast<int>(length), false, false);
        } catch (std::exception const&) {  // the front end gets it as a Java exception
        }
        data += 2 + length;
        size -= 2 + length;
    }
    return 0;
}
