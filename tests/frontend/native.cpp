// The native half of the front end: the string lists that the engine fills.
#include <new>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/bridge/jni_support.h"
#include "platform/hux_common.h"

using List = std::vector<std::string>;

// The address of the new list is the handle that goes back as a long. The list stays allocated
// until that same number reaches the delete function, which must happen once.
extern "C" JNIEXPORT jlong JNICALL Java_frontend_StringList_create(JNIEnv*, jclass) {
    return reinterpret_cast<jlong>(new List);
}

extern "C" JNIEXPORT void JNICALL Java_frontend_StringList_delete(JNIEnv*, jclass, jlong address) {
    delete reinterpret_cast<List*>(address);
}

// Copies each text into a new Java array, so the result stays valid after the list is deleted. The
// address must belong to a list that is still alive.
extern "C" JNIEXPORT jobjectArray JNICALL Java_frontend_StringList_values(JNIEnv* env, jclass, jlong address) {
    List const& list = *reinterpret_cast<List*>(address);
    const auto size = static_cast<jsize>(list.size());
    jobjectArray result = env->NewObjectArray(size, env->FindClass("java/lang/String"), nullptr);
    for (jsize i = 0; i < size; ++i) env->SetObjectArrayElement(result, i, env->NewStringUTF(list[i].c_str()));
    return result;
}

// Fails in each way that an entry point can.
extern "C" JNIEXPORT void JNICALL Java_frontend_EntryPointsTest_fail(JNIEnv* env, jclass, jint failure) {
    guarded(env, [&] {
        // The code point U+1D50E takes two UTF-16 units in Java, D835 and DD0E. The default throws
        // an int, which only a catch-all handler can take.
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
