// The native half of StringList.java: the string lists that the engine fills.
#include <jni.h>

#include <string>
#include <vector>

using List = std::vector<std::string>;

// Hands ownership to the caller as a number, which works as a list only until it is passed to
// delete.
extern "C" JNIEXPORT jlong JNICALL Java_frontend_StringList_create(JNIEnv*, jclass) {
    return reinterpret_cast<jlong>(new List);
}

extern "C" JNIEXPORT void JNICALL Java_frontend_StringList_delete(JNIEnv*, jclass, jlong address) {
    delete reinterpret_cast<List*>(address);
}

// The list itself is only read and not consumed, so values can be asked for repeatedly, and an
// empty list gives an empty array.
extern "C" JNIEXPORT jobjectArray JNICALL Java_frontend_StringList_values(JNIEnv* env, jclass, jlong address) {
    List const& list = *reinterpret_cast<List*>(address);
    const auto size = static_cast<jsize>(list.size());
    jobjectArray result = env->NewObjectArray(size, env->FindClass("java/lang/String"), nullptr);
    for (jsize i = 0; i < size; ++i) env->SetObjectArrayElement(result, i, env->NewStringUTF(list[i].c_str()));
    return result;
}
