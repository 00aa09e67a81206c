package frontend;

import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.function.ToIntFunction;
import ui.data.qel.Protocol.QelBookPacketData;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData;
import ui.data.qel.qeli;

/** A connection to the engine: every user action is one request, which the engine answers. Any thread may use it. */
public final class Engine implements AutoCloseable {
    /** A drop-down list of the device selection. */
    public record DropDown(String name, List<String> values, int current) {
        public String value() {
            return values.get(current);
        }
    }

    long peer = qeli.new_QELEGuiInterface();

    /** May be called again. */
    @Override
    public synchronized void close() {
        qeli.delete_QELEGuiInterface(peer);
        peer = 0;
    }

    /** Runs an operation on a project file. */
    public QelHandshakeData run(QelOperationData.Type type, String path) {
        return run(operation(type, QelOperationData.ArgumentType.PROJECT_PATH, path), false);
    }

    public QelHandshakeData run(QelOperationData.Type type) {
        return run(operation(type), false);
    }

    /** Sends edited cells and receives what they change. */
    public QelHandshakeData edit(QelBookPacketData edits) {
        var request = operation(QelOperationData.Type.INCREMENTAL_CALCULATE).toBuilder().setBookPacket(edits);
        return run(request.build(), false);
    }

    public QelHandshakeData run(QelHandshakeData request, boolean unitTest) {
        return parse(run(request.toByteArray(), unitTest, false));
    }

    /** No other request comes between this one and its reply. */
    synchronized byte[] run(byte[] request, boolean unitTest, boolean dumpJson) {
        long size = qeli.QELEGuiInterface_getQelHandshakeDataSize(peer, request, request.length, unitTest, dumpJson);
        byte[] reply = new byte[Math.toIntExact(size)];
        qeli.QELEGuiInterface_getQelHandshakeDataByteArray(peer, reply, reply.length);
        return reply;
    }

    static QelHandshakeData operation(QelOperationData.Type type) {
        return QelHandshakeData.newBuilder()
                .setOperation(QelOperationData.newBuilder().setType(type.getNumber()))
                .build();
    }

    static QelHandshakeData operation(QelOperationData.Type type, QelOperationData.ArgumentType argument, String value) {
        var request = operation(type).toBuilder();
        request.getOperationBuilder().addArgumentsBuilder().setType(argument.getNumber()).setValue(value);
        return request.build();
    }

    /** A new project from a spreadsheet export. */
    static QelHandshakeData newProjectFrom(Path export, Path project) {
        var request = operation(QelOperationData.Type.NEW_PROJECT, QelOperationData.ArgumentType.ZAM_FILE,
                export.toString()).toBuilder();
        request.getOperationBuilder().addArgumentsBuilder()
                .setType(QelOperationData.ArgumentType.PROJECT_PATH.getNumber()).setValue(project.toString());
        return request.build();
    }

    /** The nine lists of the device selection. Each one depends on what is chosen in those before it. */
    public List<DropDown> selection() {
        List<String> names = fill(list -> {
            qeli.QELEGuiInterface_getDeviceSelectionDropDownsList(peer, list);
            return 0;
        }).values();
        List<DropDown> result = new ArrayList<>();
        for (int i = 0; i < names.size(); ++i) {
            int index = i;
            DropDown list = fill(values -> qeli.QELEGuiInterface_getDeviceSelectionDropDownValues(peer, index, values));
            result.add(new DropDown(names.get(i), list.values(), list.current()));
        }
        return result;
    }

    /** Chooses a value by the name of its list. */
    public void select(String name, String value) {
        List<String> names = selection().stream().map(DropDown::name).toList();
        qeli.QELEGuiInterface_setDeviceSelectionDropDownCurrentValue(peer, names.indexOf(name), value);
    }

    public String partName() {
        return qeli.QELEGuiInterface_getSelectedDeviceName(peer);
    }

    static DropDown fill(ToIntFunction<Long> call) {
        try (StringList list = new StringList()) {
            int current = call.applyAsInt(list.address);
            return new DropDown("", list.values(), current);
        }
    }

    private static QelHandshakeData parse(byte[] reply) {
        try {
            return QelHandshakeData.parseFrom(reply);
        } catch (com.google.protobuf.InvalidProtocolBufferException e) {
            throw new IllegalStateException("The engine's reply is damaged", e);
        }
    }
}
