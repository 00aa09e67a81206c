/*
 * Carries exceptions, byte arrays and texts across the border between C++ and the Java virtual
 * machine. A failed call into the machine leaves a Java exception pending; checked then throws
 * QELEJavaExceptionPending to unwind, and raiseJavaException lets that pending exception stand.
 * Arrays and texts are copied, so the C++ side holds no pointer into the Java heap.
 */
#include "engine/bridge/jni_support.h"

#include <algorithm>
#include <boost/locale/encoding_utf.hpp>
#include <new>

#include "platform/hux_common.h"

using boost::locale::conv::utf_to_utf;

namespace {

template <typename T>
T checked(T result) {
    if (!result) throw QELEJavaExceptionPending{};
    return result;
}

void raise(JNIEnv* env, char const* className, char const* message) {
    env->ThrowNew(checked(env->FindClass(className)), message);
}

// ThrowNew takes the virtual machine's own encoding, so a text of any content goes through the constructor.
void raiseCommandFailed(JNIEnv* env, std::string const& message) {
    const jclass type = checked(env->FindClass("ui/frmwork/cmd/CommandFailedException"));
    const jmethodID constructor = checked(env->GetMethodID(type, "<init>", "(Ljava/lang/String;)V"));
    env->Throw(static_cast<jthrowable>(checked(env->NewObject(type, constructor, toJava(env, message)))));
}

}  // namespace

// Must be called from within a catch block: the bare throw picks up the exception being handled,
// and without one it would end the process. The outer try catches what goes wrong while the Java
// exception is being made.
void raiseJavaException(JNIEnv* env) noexcept {
    try {
        try {
            throw;
        } catch (QELEJavaException const& e) {
            env->ExceptionClear();
            raise(env, e.className, e.message);
        } catch (HEXAll const& e) {
            raiseCommandFailed(env, e.message ? e.message->getMessage() : "");
        } catch (std::bad_alloc const&) {
            raise(env, "ui/frmwork/COutOfMemoryException", "Out of memory");
        } catch (std::exception const& e) {
            raiseCommandFailed(env, e.what());
        }
    } catch (QELEJavaExceptionPending const&) {
    } catch (...) {
        // Does without checked, because an exception thrown in this handler would leave a noexcept
        // function.
        if (const jclass type = env->FindClass("ui/frmwork/cmd/CommandFailedException"))
            env->ThrowNew(type, "Unknown exception occurred");
    }
}

QELEByteArray::QELEByteArray(JNIEnv* env, jbyteArray array) : m_env(env), m_array(array) {
    if (!array) throw QELEJavaException{"java/lang/NullPointerException", "null array"};
    const jsize length = env->GetArrayLength(array);
    try {
        m_bytes.resize(length);
    } catch (std::bad_alloc const&) {
        throw QELEJavaException{"java/lang/OutOfMemoryError", "array memory allocation failed"};
    }
    env->GetByteArrayRegion(array, 0, length, reinterpret_cast<jbyte*>(m_bytes.data()));
}

// For an array of 16 bytes, 20 gives 16 and -1 gives 0.
int QELEByteArray::usable(jint length) const { return std::clamp<jint>(length, 0, static_cast<jint>(m_bytes.size())); }

void QELEByteArray::copyBack() {
    m_env->SetByteArrayRegion(m_array, 0, static_cast<jsize>(m_bytes.size()),
                              reinterpret_cast<jbyte const*>(m_bytes.data()));
}

std::string fromJava(JNIEnv* env, jstring text) {
    if (!text) throw QELEJavaException{"java/lang/NullPointerException", "null std::string"};
    std::u16string units(env->GetStringLength(text), u'\0');
    // Copies UTF-16 units, since the virtual machine's own byte encoding differs from standard
    // UTF-8 for characters beyond U+FFFF.
    env->GetStringRegion(text, 0, static_cast<jsize>(units.size()), reinterpret_cast<jchar*>(units.data()));
    std::string result;
    HI18N::convert(utf_to_utf<wchar_t>(units), result);
    return result;
}

jstring toJava(JNIEnv* env, std::string const& text) {
    std::wstring wide;
    HI18N::convert(text, wide);
    const std::u16string units = utf_to_utf<char16_t>(wide);
    // The length counts UTF-16 units, so U+1F600 counts as two.
    return checked(env->NewString(reinterpret_cast<jchar const*>(units.data()), static_cast<jsize>(units.size())));
}
