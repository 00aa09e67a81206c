package frontend;

import java.util.List;

/** A native list of texts, which the engine fills. */
public final class StringList implements AutoCloseable {
    static {
        System.loadLibrary("frontend");
    }

    final long address = create();

    public List<String> values() {
        return List.of(values(address));
    }

    @Override
    public void close() {
        delete(address);
    }

    private static native long create();
    private static native void delete(long address);
    private static native String[] values(long address);
}
