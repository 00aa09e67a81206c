package frontend;

import static org.junit.Assert.assertEquals;
import static org.junit.Assert.assertFalse;
import static org.junit.Assert.assertNotEquals;
import static org.junit.Assert.assertTrue;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.Map;
import java.util.stream.IntStream;
import org.junit.After;
import org.junit.Before;
import org.junit.Rule;
import org.junit.Test;
import org.junit.rules.TemporaryFolder;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData;
import ui.data.qel.Protocol.QelOperationData.ArgumentType;
import ui.data.qel.Protocol.QelOperationData.Type;
import ui.data.qel.qeli;

/** What a user does, through the real entry points, on the sample data. */
public class SessionTest {
    @Rule
    public final TemporaryFolder folder = new TemporaryFolder();

    private final Engine engine = new Engine();
    private final Workbook workbook = new Workbook();
    private Path file;

    @Before
    public void createProject() {
        qeli.QELEGuiInterface_resetDeviceSelectionDropDowns(engine.peer);
        engine.selection();
        engine.select("Device", "klaa2100");
        file = path("\uD835\uDD0E \u00e9.qel");  // beyond 16 bits, and beyond ASCII
        assertOk(engine.run(Type.NEW_PROJECT, file.toString()));
    }

    @After
    public void closeProject() {
        assertOk(engine.run(Type.CLOSE_PROJECT));
        assertEquals("", qeli.QELEGuiInterface_getProjectPath(engine.peer));
        engine.close();
    }

    private Path path(String name) {
        return folder.getRoot().toPath().resolve(name);
    }

    private void assertOk(QelHandshakeData reply) {
        assertFalse(reply.getMessageDialog().getMessage(), reply.hasMessageDialog());
        workbook.update(reply);
    }

    private void assertFails(String title, QelHandshakeData reply) {
        assertEquals(title, reply.getMessageDialog().getTitle());
        workbook.update(reply);
    }

    private Workbook.Cell debugType() {
        return workbook.table("DEBUG", "API Demo").cell(0, "Type");
    }

    private QelHandshakeData editDebugType(String value) {
        return engine.edit(workbook.table("DEBUG", "API Demo").edit(0, "Type", value));
    }

    @Test
    public void theSelectionNamesThePart() {
        assertEquals(List.of("Family", "Device", "Package", "Speed Grade", "Voltage Range", "Temp Grade",
                        "Static Screen", "Core Voltage", "Process"),
                engine.selection().stream().map(Engine.DropDown::name).toList());
        String former = engine.partName();
        Engine.DropDown devices = engine.selection().get(1);
        String other = devices.values().get(devices.current() == 0 ? 1 : 0);
        engine.select("Device", other);
        engine.selection();
        assertNotEquals(former, engine.partName());
        assertTrue(engine.partName(), engine.partName().startsWith(other + "-"));

        QelHandshakeData reply = engine.run(Type.DEVICE_CHANGE);
        assertOk(reply);
        assertEquals("Device: " + engine.partName(), reply.getStatus().getDeviceText());
    }

    @Test
    public void editsComeBackCalculated() {
        assertOk(editDebugType("BRAM"));
        assertEquals("BRAM", debugType().value());
        QelHandshakeData nothingNew = engine.run(Type.INCREMENTAL_CALCULATE);
        assertFalse(nothingNew.hasBookBundle());
        assertEquals(0, nothingNew.getBookPacket().getTabsCount());
    }

    @Test
    public void theProjectKeepsTheEdits() throws IOException {
        assertEquals(file.toString(), qeli.QELEGuiInterface_getProjectPath(engine.peer));
        assertEquals(file.getFileName().toString(), qeli.QELEGuiInterface_getProjectFileName(engine.peer));
        assertEquals("\uD835\uDD0E \u00e9", qeli.QELEGuiInterface_getProjectName(engine.peer));

        QelHandshakeData edited = editDebugType("LUT");
        assertOk(edited);
        assertTrue(edited.getStatus().getProjectOpen());
        assertFalse(edited.getStatus().getProjectSaved());
        QelHandshakeData saved = engine.run(Type.SAVE_PROJECT);
        assertOk(saved);
        assertTrue(saved.getStatus().getProjectSaved());
        assertOk(editDebugType("SRL"));
        Path copy = path("copy.qel");
        assertOk(engine.run(Type.SAVE_AS_PROJECT, copy.toString()));
        assertOk(engine.run(Type.CLOSE_PROJECT));

        assertOk(engine.run(Type.OPEN_PROJECT, file.toString()));
        assertEquals("LUT", debugType().value());
        assertOk(engine.run(Type.OPEN_PROJECT, copy.toString()));
        assertEquals("SRL", debugType().value());
    }

    @Test
    public void theProjectKeepsTheDevice() {
        engine.select("Family", "Lumora Brevo Series");
        assertOk(engine.run(Type.DEVICE_CHANGE));
        engine.selection();  // corrects the device, which is still the old family's
        QelHandshakeData saved = engine.run(Type.SAVE_PROJECT);
        assertOk(saved);
        engine.select("Family", "Lumora Avoca Series");
        QelHandshakeData opened = engine.run(Type.OPEN_PROJECT, file.toString());
        assertOk(opened);
        assertEquals(saved.getStatus().getDeviceText(), opened.getStatus().getDeviceText());
    }

    @Test
    public void failuresLeaveTheProjectAsItIs() throws IOException {
        assertOk(editDebugType("LUT"));
        Path missing = path("missing.qel");
        Path foreign = Files.writeString(path("foreign.qel"), "no archive");
        for (Path path : List.of(missing, foreign)) {
            QelHandshakeData reply = engine.run(Type.OPEN_PROJECT, path.toString());
            assertFails("Open Project", reply);
            assertFalse("the edit is not saved", reply.getStatus().getProjectSaved());
            assertEquals("LUT", debugType().value());
        }
        assertFails("Create Project", engine.run(Type.NEW_PROJECT, "no project name"));
        assertOk(engine.run(Type.SAVE_PROJECT));
        assertTrue(engine.run(Type.OPEN_PROJECT, missing.toString()).getStatus().getProjectSaved());
        QelHandshakeData refused = engine.run(Type.SAVE_AS_PROJECT, "/no/such/folder/x.qel");
        assertEquals("Save As Project", refused.getMessageDialog().getTitle());
        assertTrue("the old file still holds the design", refused.getStatus().getProjectSaved());
        assertEquals(file.toString(), qeli.QELEGuiInterface_getProjectPath(engine.peer));
        assertFails("Import XML", engine.run(
                Engine.operation(Type.IMPORT_XML, ArgumentType.POWER_REPORT, foreign.toString()), false));
        assertEquals("LUT", debugType().value());
    }

    @Test
    public void newProjectWithAnImport() throws IOException {
        Path foreign = Files.writeString(path("foreign.xml"), "<OTHER/>");
        Path other = path("other.qel");
        assertFails("Create Project", engine.run(Engine.newProjectFrom(foreign, other), false));
        assertEquals("nothing is created", file.toString(), qeli.QELEGuiInterface_getProjectPath(engine.peer));

        Path export = Files.writeString(path("export.xml"), "<POWERDATA/>");
        assertFails("Create Project", engine.run(Engine.newProjectFrom(export, other), false));
        assertEquals("nothing is created", file.toString(), qeli.QELEGuiInterface_getProjectPath(engine.peer));

        assertOk(engine.run(Engine.newProjectFrom(sampleFile("radio_unit.xml"), other), false));
        assertEquals(other.toString(), qeli.QELEGuiInterface_getProjectPath(engine.peer));
        assertEquals("radio", workbook.table("CLOCK", "Clock Configuration").cell(0, "Name").value());
    }

    @Test
    public void compilersReportWhatTheirBlocksUse() throws IOException {
        String design = Files.readString(sampleFile("radio_unit.xml")).replace("KLAB3600", "KLAA2100");
        Path export = Files.writeString(path("export.xml"), design);
        assertOk(engine.run(Engine.newProjectFrom(export, file), false));
        var reports = Map.of("array_compiler.xml", "Vexel", "network_compiler.xml", "Network On Chip");
        for (var report : reports.entrySet()) {
            assertOk(engine.run(Type.SAVE_PROJECT));
            float before = number("SUMMARY", "On-Chip Power", report.getValue(), "Power (W)");
            QelHandshakeData reply = engine.run(Engine.operation(
                    Type.IMPORT_XML, ArgumentType.POWER_REPORT, sampleFile(report.getKey()).toString()), false);
            assertOk(reply);
            assertFalse(reply.getStatus().getProjectSaved());
            float watts = number("SUMMARY", "On-Chip Power", report.getValue(), "Power (W)");
            assertTrue(report.getKey(), watts > 0.1);
            assertNotEquals(report.getKey(), before, watts, 0.01);
        }
        List<?> saved = workbook.values();
        assertOk(engine.run(Type.SAVE_PROJECT));
        assertOk(engine.run(Type.CLOSE_PROJECT));
        assertOk(engine.run(Type.OPEN_PROJECT, file.toString()));
        assertEquals(saved, workbook.values());
    }

    @Test
    public void refusedEditsAreTakenBack() {
        assertOk(editDebugType("LUT"));
        var edits = workbook.table("DEBUG", "API Demo").edit(0, "Type", "SRL").toBuilder();
        edits.getTabsBuilder(0).getTablesBuilder(0).getCellsBuilder(0).setRowindex(77);
        QelHandshakeData reply = engine.edit(edits.build());
        debugType().value = "what the user typed";
        assertOk(reply);
        assertEquals("LUT", debugType().value());
    }

    private void enter(String tab, String title, int row, String column, Object value) {
        assertOk(engine.edit(workbook.table(tab, title).edit(row, column, value)));
    }

    /** A number in the row that begins with the name. */
    private float number(String tab, String title, String name, String column) {
        return (Float) workbook.table(tab, title).value(name, column);
    }

    /** Follows the power of the block RAMs through the workbook. Returns the estimate for the whole device. */
    private float followTheBlockRams() {
        float sum = 0;
        for (var rail : Map.of("VCCINT", "Vccint Power", "VCCBRAM", "Vcc_ram Power").entrySet()) {
            String name = rail.getKey();
            float watts = (Float) workbook.table("BRAM", "BRAM Configuration").cell(3, rail.getValue()).value();
            assertTrue(name, watts > 0.01);
            assertEquals(name, watts, number("BRAM", "Power", name, "Active Power"), 0);
            float clocks = number("CLOCK", "Power", name, "Active Power");
            assertTrue(name, clocks > 0.001);
            float voltage = number("POWER_DESIGN", "Power Design", name, "Voltage");
            float current = number("POWER_DESIGN", "Power Design", name, "Dynamic (A)");
            float analog = name.equals("VCCINT") ? number("PS", "Power", name, "Active Power") : 0;
            assertEquals(name, watts + clocks + analog, voltage * current, 1e-6);
            sum += watts;
        }
        assertEquals(sum, number("SUMMARY", "On-Chip Power", "BRAM", "Power (W)"), 1e-6);
        return Float.parseFloat((String) workbook.table("SUMMARY", "Summary").cell(0, "Selection").value());
    }

    @Test
    public void theEstimateFollowsTheDesign() {
        enter("CLOCK", "Clock Configuration", 1, "Name", "system");
        enter("CLOCK", "Clock Configuration", 1, "Frequency (MHz)", 300f);
        enter("CLOCK", "Clock Configuration", 1, "Fanout", 20000);
        enter("BRAM", "BRAM Configuration", 3, "Bram Count", 240);
        enter("BRAM", "BRAM Configuration", 3, "Port A Clock", "300 MHz (system)");
        enter("BRAM", "BRAM Configuration", 3, "Port B Clock", "300 MHz (system)");
        float watts = followTheBlockRams();

        float volts = number("POWER_DESIGN", "Power Design", "VCCINT", "Max Voltage");
        int vccint = workbook.table("POWER_DESIGN", "Power Design").row("VCCINT");
        enter("POWER_DESIGN", "Power Design", vccint, "Voltage", volts);
        assertEquals(volts, number("BRAM", "Power", "VCCINT", "Voltage"), 0);
        assertTrue(followTheBlockRams() > watts);

        watts = followTheBlockRams();
        enter("CLOCK", "Clock Configuration", 1, "Frequency (MHz)", 400f);
        assertEquals("400 MHz (system)", workbook.table("BRAM", "BRAM Configuration").cell(3, "Port A Clock").value());
        assertTrue("a faster clock draws more", followTheBlockRams() > watts);

        List<?> saved = workbook.values();
        assertOk(engine.run(Type.SAVE_PROJECT));
        assertOk(engine.run(Type.CLOSE_PROJECT));
        assertOk(engine.run(Type.OPEN_PROJECT, file.toString()));
        assertEquals(saved, workbook.values());
        watts = followTheBlockRams();
        enter("CLOCK", "Clock Configuration", 1, "Name", "core");
        assertEquals("another name changes nothing", watts, followTheBlockRams(), 0);
    }

    @Test
    public void aDesignReportAnswersWithNumbers() throws IOException {
        Path text = path("report.txt");
        String export = sampleFile("radio_unit.xml").toString();
        DesignReport.main(new String[] {export, path("report.qel").toString(), text.toString()});
        assertTrue(Files.readString(text), Files.readString(text).matches(
                "(?s).*draws [1-9][0-9.]+ W at a junction temperature of 85.*VCCINT .*Total +[1-9].*Saved as .*"));
    }

    private static Path sampleFile(String name) {
        return Path.of(System.getenv("HUX_DATADIR"), "imports", name);
    }

    @Test
    public void severalThreadsMayCallAtOnce() {
        IntStream.range(0, 50).parallel().forEach(number -> {
            try (Engine another = new Engine()) {
                assertTrue(another.run(Type.DEVICE_CHANGE).getStatus().getProjectOpen());
            }
        });
    }

    @Test
    public void messagesAreWrittenAsJson() throws IOException {
        engine.run(Engine.operation(Type.EXPORT_XML).toByteArray(), false, true);
        try (var files = Files.newDirectoryStream(Path.of(""), "*Handshake.json")) {
            int count = 0;
            for (Path dump : files) {
                assertTrue(Files.readString(dump).contains("\"type\": 7"));
                Files.delete(dump);
                ++count;
            }
            assertEquals(2, count);
        }
    }
}
