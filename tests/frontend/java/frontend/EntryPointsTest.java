package frontend;

import static org.junit.Assert.assertArrayEquals;
import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertThrows;
import static org.junit.Assert.assertTrue;

import java.util.Arrays;
import java.util.List;
import java.util.function.Consumer;
import org.junit.After;
import org.junit.Test;
import org.junit.function.ThrowingRunnable;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData;
import ui.data.qel.qeli;
import ui.frmwork.COutOfMemoryException;
import ui.frmwork.cmd.CommandFailedException;

/** What the entry points do with arguments that no front end should send, and with failures of the engine. */
public class EntryPointsTest {
    static {
        System.loadLibrary("frontend");
    }

    private static final byte[] REQUEST = Engine.operation(QelOperationData.Type.EXPORT_XML).toByteArray();

    private final Engine engine = new Engine();

    @After
    public void close() {
        engine.close();
    }

    @Test
    public void nullArgumentsAreReported() {
        assertNull("QELEGuiInterface is null", self -> qeli.QELEGuiInterface_getProjectPath(0));
        assertNull("null array", self -> qeli.QELEGuiInterface_getQelHandshakeDataSize(self, null, 1, true, false));
        assertNull("null array", self -> qeli.QELEGuiInterface_getQelHandshakeDataByteArray(self, null, 1));
        assertNull("null std::string",
                self -> qeli.QELEGuiInterface_setDeviceSelectionDropDownCurrentValue(self, 0, null));
        assertNull("null std::string",
                self -> qeli.QELEGuiInterface_setArchitectureDropDownCurrentValue(self, 0, null));
        String nullList = "QELEGuiInterface::StringVector & reference is null";
        assertNull(nullList, self -> qeli.QELEGuiInterface_getDeviceSelectionDropDownsList(self, 0));
        assertNull(nullList, self -> qeli.QELEGuiInterface_getDeviceSelectionDropDownValues(self, 0, 0));
        assertNull(nullList, self -> qeli.QELEGuiInterface_getArchitectureDropDownsList(self, 0));
        assertNull(nullList, self -> qeli.QELEGuiInterface_getArchitectureDropDownValues(self, 0, 0));
        qeli.delete_QELEGuiInterface(0);
    }

    private void assertNull(String message, Consumer<Long> call) {
        assertEquals(message, assertThrows(NullPointerException.class, () -> call.accept(engine.peer)).getMessage());
    }

    @Test
    public void lengthsAreChecked() {
        int echo = REQUEST.length;
        assertEquals(echo, size(REQUEST, 1_000_000));
        byte[] reply = new byte[echo + 2];
        Arrays.fill(reply, (byte) 42);
        qeli.QELEGuiInterface_getQelHandshakeDataByteArray(engine.peer, reply, 0);
        assertEquals(42, reply[0]);
        assertThrows(CommandFailedException.class,
                () -> qeli.QELEGuiInterface_getQelHandshakeDataByteArray(engine.peer, reply, echo - 1));
        assertThrows(CommandFailedException.class,
                () -> qeli.QELEGuiInterface_getQelHandshakeDataByteArray(engine.peer, new byte[1], 1_000_000));

        // an empty request leaves the former reply, which fills no more of the array than it needs
        assertEquals(0, size(REQUEST, 0));
        assertEquals(0, size(REQUEST, -5));
        assertEquals(0, size(new byte[0], 5));
        qeli.QELEGuiInterface_getQelHandshakeDataByteArray(engine.peer, reply, reply.length);
        assertArrayEquals(REQUEST, Arrays.copyOf(reply, echo));
        assertEquals(42, reply[echo]);
    }

    private long size(byte[] request, int length) {
        return qeli.QELEGuiInterface_getQelHandshakeDataSize(engine.peer, request, length, false, false);
    }

    @Test
    public void damagedRequestsAreRefused() {
        byte[] damaged = Arrays.copyOf(REQUEST, REQUEST.length - 1);
        assertThrows(CommandFailedException.class, () -> engine.run(damaged, false, false));
        assertEquals(REQUEST.length, engine.run(REQUEST, false, false).length);
    }

    @Test
    public void exceptionsOfTheEngineReachJava() {
        assertRaises(CommandFailedException.class, "message of the library: \uD835\uDD0E", 0);
        assertRaises(CommandFailedException.class, "", 1);
        assertRaises(CommandFailedException.class, "runtime error", 2);
        assertRaises(COutOfMemoryException.class, "Out of memory", 3);
        assertRaises(CommandFailedException.class, "Unknown exception occurred", 4);
    }

    private static void assertRaises(Class<? extends Throwable> type, String message, int failure) {
        ThrowingRunnable run = () -> fail(failure);
        assertEquals(message, assertThrows(type, run).getMessage());
    }

    private static native void fail(int failure);

    @Test
    public void theFamilyIsFixed() {
        assertEquals("QEL", qeli.QELEGuiInterface_getCurrentDesignName(engine.peer));
        assertTrue(qeli.QELEGuiInterface_hasPartForSelectedArchitecture(engine.peer));
        qeli.QELEGuiInterface_setArchitectureDropDownCurrentValue(engine.peer, 0, "another");
        assertEquals(new Engine.DropDown("", List.of("Lumora", "Lumora"), 0), Engine.fill(list -> {
            qeli.QELEGuiInterface_getArchitectureDropDownValues(engine.peer, 0, list);
            return qeli.QELEGuiInterface_getArchitectureDropDownValues(engine.peer, 7, list);
        }));
        assertEquals(List.of("Architecture"), Engine.fill(list -> {
            qeli.QELEGuiInterface_getArchitectureDropDownsList(engine.peer, list);
            return 0;
        }).values());
    }

    @Test
    public void testModeIsAnsweredByTheDemonstration() {
        Workbook workbook = new Workbook();
        workbook.update(engine.run(Engine.operation(QelOperationData.Type.NEW_PROJECT), true));
        Workbook.Table jram = workbook.table("qel_estimation_jram_tab", "Table1");
        QelHandshakeData request = Engine.operation(QelOperationData.Type.INCREMENTAL_CALCULATE).toBuilder()
                .setBookPacket(jram.edit(0, "Static Power", 15))
                .build();
        workbook.update(engine.run(request, true));
        assertEquals(25, jram.cell(0, "Total Power").value());
    }
}
