// The native methods of the front end's class ui.data.qel.qeli.
#include "engine/bridge/gui_interface.h"
#include "engine/bridge/jni_support.h"

// The JVM finds a native method by its mangled name: package and class joined with underscores,
// and "_1" for an underscore within a name. The method new_QELEGuiInterface of the Java class is
// thus written new_1QELEGuiInterface here. A name that does not match shows up at the first call,
// not when building.
#define ENTRY_POINT(Result, method) extern "C" JNIEXPORT Result JNICALL Java_ui_data_qel_qeli_##method

using StringVector = QELEGuiInterface::StringVector;

namespace {

// The front end keeps the addresses of the peer and of its string lists as numbers.
QELEGuiInterface& peer(jlong handle) {
    // Thrown as a C++ exception, so it has to happen inside guarded, which turns it into the Java
    // one. A number other than 0 must come from new_1QELEGuiInterface and must not have been
    // deleted yet.
    if (!handle) throw QELEJavaException{"java/lang/NullPointerException", "QELEGuiInterface is null"};
    return *reinterpret_cast<QELEGuiInterface*>(handle);
}

StringVector& list(jlong handle) {
    if (!handle)
        throw QELEJavaException{"java/lang/NullPointerException", "QELEGuiInterface::StringVector & reference is null"};
    // The vector belongs to the front end and is filled in place.
    return *reinterpret_cast<StringVector*>(handle);
}

}  // namespace

ENTRY_POINT(jlong, new_1QELEGuiInterface)(JNIEnv* env, jclass) {
    // The Java side owns the peer from here on and has to hand it to delete_1QELEGuiInterface. If
    // the constructor throws, the answer is 0, which peer refuses.
    return guarded(env, [] { return reinterpret_cast<jlong>(new QELEGuiInterface); });
}

ENTRY_POINT(void, delete_1QELEGuiInterface)(JNIEnv* env, jclass, jlong handle) {
    // Does not go through peer: deleting a null pointer does nothing, so a handle of 0 raises no
    // exception here.
    guarded(env, [&] { delete reinterpret_cast<QELEGuiInterface*>(handle); });
}

ENTRY_POINT(jlong, QELEGuiInterface_1getQelHandshakeDataSize)
(JNIEnv* env, jclass, jlong handle, jbyteArray request, jint length, jboolean unitTest, jboolean dumpJson) {
    return guarded(env, [&]() -> jlong {
        QELEByteArray bytes(env, request);
        // The length is cut to the array: 500 given with an array of 200 bytes reads 200, and a
        // negative one becomes 0, an empty request.
        return peer(handle).getQelHandshakeDataSize(bytes.data(), bytes.usable(length), unitTest, dumpJson);
    });
}

ENTRY_POINT(void, QELEGuiInterface_1getQelHandshakeDataByteArray)
(JNIEnv* env, jclass, jlong handle, jbyteArray buffer, jint length) {
    guarded(env, [&] {
        QELEByteArray bytes(env, buffer);
        peer(handle).getQelHandshakeDataByteArray(bytes.data(), bytes.usable(length));
        // Reached after the reply has been serialized; if that throws, the Java array keeps its
        // content.
        bytes.copyBack();
    });
}

ENTRY_POINT(void, QELEGuiInterface_1resetDeviceSelectionDropDowns)(JNIEnv* env, jclass, jlong handle) {
    guarded(env, [&] { peer(handle).resetDeviceSelectionDropDowns(); });
}

ENTRY_POINT(void, QELEGuiInterface_1getDeviceSelectionDropDownsList)
(JNIEnv* env, jclass, jlong handle, jlong names) {
    guarded(env, [&] { peer(handle).getDeviceSelectionDropDownsList(list(names)); });
}

ENTRY_POINT(jint, QELEGuiInterface_1getDeviceSelectionDropDownValues)
(JNIEnv* env, jclass, jlong handle, jint index, jlong values) {
    return guarded(env, [&] { return peer(handle).getDeviceSelectionDropDownValues(index, list(values)); });
}

ENTRY_POINT(void, QELEGuiInterface_1setDeviceSelectionDropDownCurrentValue)
(JNIEnv* env, jclass, jlong handle, jint index, jstring value) {
    guarded(env, [&] { peer(handle).setDeviceSelectionDropDownCurrentValue(index, fromJava(env, value)); });
}

ENTRY_POINT(jstring, QELEGuiInterface_1getSelectedDeviceName)(JNIEnv* env, jclass, jlong handle) {
    // The conversion is inside the guard as well, since creating a Java string can fail; the
    // answer is then null.
    return guarded(env, [&] { return toJava(env, peer(handle).getSelectedDeviceName()); });
}

ENTRY_POINT(jstring, QELEGuiInterface_1getProjectPath)(JNIEnv* env, jclass, jlong handle) {
    return guarded(env, [&] { return toJava(env, peer(handle).getProjectPath()); });
}

ENTRY_POINT(jstring, QELEGuiInterface_1getProjectFileName)(JNIEnv* env, jclass, jlong handle) {
    return guarded(env, [&] { return toJava(env, peer(handle).getProjectFileName()); });
}

ENTRY_POINT(jstring, QELEGuiInterface_1getProjectName)(JNIEnv* env, jclass, jlong handle) {
    return guarded(env, [&] { return toJava(env, peer(handle).getProjectName()); });
}

// The entry points below answer for the one device family there is, without the peer.

ENTRY_POINT(jstring, QELEGuiInterface_1getCurrentDesignName)(JNIEnv* env, jclass, jlong) {
    return guarded(env, [&] { return toJava(env, "QEL"); });
}

ENTRY_POINT(void, QELEGuiInterface_1getArchitectureDropDownsList)(JNIEnv* env, jclass, jlong, jlong names) {
    // Appends to the list without clearing it first.
    guarded(env, [&] { list(names).push_back("Architecture"); });
}

ENTRY_POINT(jint, QELEGuiInterface_1getArchitectureDropDownValues)(JNIEnv* env, jclass, jlong, jint, jlong values) {
    return guarded(env, [&] {
        list(values).push_back("Lumora");
        return jint{0};  // the index of the current value
    });
}

ENTRY_POINT(void, QELEGuiInterface_1setArchitectureDropDownCurrentValue)
(JNIEnv* env, jclass, jlong, jint, jstring value) {
    // The converted text is dropped; what remains of the call is the exception for a null string.
    guarded(env, [&] { fromJava(env, value); });
}

// Needs no guard: it throws nothing and does not touch the workbook, so it need not wait for a
// call in progress.
ENTRY_POINT(jboolean, QELEGuiInterface_1hasPartForSelectedArchitecture)(JNIEnv*, jclass, jlong) { return JNI_TRUE; }
