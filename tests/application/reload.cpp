// A program may close the engine and load it again, as the JVM does with a class loader.
#include <dlfcn.h>

int main() {
    for (int i = 0; i < 2; ++i) {
        void* engine = dlopen(ENGINE, RTLD_NOW);
        if (!engine || dlclose(engine) != 0) return 1;
    }
}
