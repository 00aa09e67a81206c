package ui.data.qel;

/**
 * The engine's entry points. The first argument of most is the address of the engine's peer object, and a string list
 * is the address of a native list that the caller owns.
 */
public final class qeli {
    static {
        System.loadLibrary("hux_qel_engine");
    }

    public static native long new_QELEGuiInterface();
    public static native void delete_QELEGuiInterface(long self);

    public static native long QELEGuiInterface_getQelHandshakeDataSize(
            long self, byte[] request, int length, boolean unitTest, boolean dumpJson);
    public static native void QELEGuiInterface_getQelHandshakeDataByteArray(long self, byte[] reply, int length);

    public static native void QELEGuiInterface_resetDeviceSelectionDropDowns(long self);
    public static native void QELEGuiInterface_getDeviceSelectionDropDownsList(long self, long names);
    public static native int QELEGuiInterface_getDeviceSelectionDropDownValues(long self, int index, long values);
    public static native void QELEGuiInterface_setDeviceSelectionDropDownCurrentValue(
            long self, int index, String value);
    public static native String QELEGuiInterface_getSelectedDeviceName(long self);

    public static native String QELEGuiInterface_getProjectPath(long self);
    public static native String QELEGuiInterface_getProjectFileName(long self);
    public static native String QELEGuiInterface_getProjectName(long self);

    public static native String QELEGuiInterface_getCurrentDesignName(long self);
    public static native void QELEGuiInterface_getArchitectureDropDownsList(long self, long names);
    public static native int QELEGuiInterface_getArchitectureDropDownValues(long self, int index, long values);
    public static native void QELEGuiInterface_setArchitectureDropDownCurrentValue(long self, int index, String value);
    public static native boolean QELEGuiInterface_hasPartForSelectedArchitecture(long self);
}
