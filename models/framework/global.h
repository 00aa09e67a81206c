#pragma once

#include <string>

// The one object of a coefficient file's or a model's class. The object itself is defined in a source file of the model
// library (QELM_GLOBAL_OBJECT), or the engine library would hold a second one. It is never destroyed, nor is what its
// functions keep: a program may ask a model while it ends.
#define QELM_GLOBAL(Class)                                         \
  public:                                                          \
    static Class& getMutableGlobal();                              \
    static Class const& getGlobal() { return getMutableGlobal(); } \
    std::string className() const override { return #Class; }

#define QELM_GLOBAL_OBJECT(Class)          \
    Class& Class::getMutableGlobal() {     \
        static Class& object = *new Class; \
        return object;                     \
    }
