// The native half of EntryPointsTest.java. It shares the guard of the entry points, to see what becomes of each
// exception.
#include <new>
#include <stdexcept>

#include "engine/bridge/jni_support.h"
#include "platform/hux_common.h"

// Fails in each way that an entry point can.
extern "C" JNIEXPORT void JNICALL Java_frontend_EntryPointsTest_fail(JNIEnv* env, jclass, jint failure) {
    guarded(env, [&] {
        switch (failure) {
            case 0:
                throw HEXAll{std::make_shared<ComMsgMgrInstance>("message of the library: \U0001D50E")};
            case 1:
                throw HEXAll{};
            case 2:
                throw std::runtime_error("runtime error");
            case 3:
                throw std::bad_alloc();
            default:
                throw 4;
        }
    });
}
