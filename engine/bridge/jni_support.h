#pragma once

#include <jni.h>

#include <mutex>
#include <string>
#include <vector>

// What every JNI entry point needs: a guard around its body, and byte arrays and texts taken in and given out.

// A call back into the virtual machine failed and left its own exception pending.
struct QELEJavaExceptionPending {};

// An exception for the Java side: class and message.
struct QELEJavaException {
    char const* className;
    char const* message;
};

// Raises the Java exception that stands for the C++ exception being handled.
void raiseJavaException(JNIEnv* env) noexcept;

// Held by the call that is in: all of them work on the one workbook, and the front end may have several threads.
inline std::mutex callInProgress;

// Runs the body of an entry point. Nothing may leave it, or the virtual machine would end: every exception becomes a
// Java exception, and the entry point answers 0, null or nothing.
template <typename Body>
auto guarded(JNIEnv* env, Body body) noexcept -> decltype(body()) {
    try {
        const std::lock_guard lock(callInProgress);
        return body();
    } catch (...) {
        raiseJavaException(env);
        return decltype(body())();
    }
}

// A copy of a Java byte array.
class QELEByteArray {
  public:
    QELEByteArray(JNIEnv* env, jbyteArray array);

    unsigned char* data() { return m_bytes.data(); }
    int usable(jint length) const;  // the given length as far as there are bytes
    void copyBack();

  private:
    JNIEnv* m_env;
    jbyteArray m_array;
    std::vector<unsigned char> m_bytes;
};

std::string fromJava(JNIEnv* env, jstring text);
jstring toJava(JNIEnv* env, std::string const& text);
