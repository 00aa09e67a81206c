package frontend;

import java.io.IOException;
import java.io.PrintStream;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.List;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData.Type;

/** A designer's first session, written as text: choose a device, start a project and read the estimate. */
public final class FirstSession {
    private static final int ROWS_SHOWN = 12;

    private final Engine engine;
    private final PrintStream out;
    private final Workbook workbook = new Workbook();

    private FirstSession(Engine engine, PrintStream out) {
        this.engine = engine;
        this.out = out;
    }

    /** Arguments: the project file to write, and the file for the text. */
    public static void main(String[] arguments) throws IOException {
        try (Engine engine = new Engine(); PrintStream out = new PrintStream(arguments[1], StandardCharsets.UTF_8)) {
            FirstSession session = new FirstSession(engine, out);
            session.chooseDevice("klaa2100");
            session.createProject(Path.of(arguments[0]).toAbsolutePath());
            session.showWorkbook();
        }
    }

    private void chooseDevice(String device) {
        engine.select("Device", device);
        TextTable table = new TextTable(List.of("Option", "Selection", "Choices"));
        for (Engine.DropDown list : engine.selection())
            table.add(List.of(list.name(), list.value(), String.join(", ", list.values())));
        section("Device " + engine.partName(), table);
    }

    private void createProject(Path file) throws IOException {
        Files.deleteIfExists(file);
        take(engine.run(Type.NEW_PROJECT, file.toString()));
        take(engine.run(Type.SAVE_PROJECT));
        out.println("\nProject " + file);
    }

    private void showWorkbook() {
        TextTable contents = new TextTable(List.of("Tab", "Power"));
        for (Workbook.Tab tab : workbook.tabs()) contents.add(List.of("  ".repeat(tab.depth) + tab.title, tab.suffix));
        section("Workbook", contents);
        for (Workbook.Tab tab : workbook.tabs())
            for (Workbook.Table table : tab.tables) section(tab.title + ": " + table.title(), text(table));
    }

    private static TextTable text(Workbook.Table table) {
        TextTable text = new TextTable(table.columns());
        table.rows().stream()
                .map(row -> Arrays.asList(row.stream().map(Workbook.Cell::value).toArray()))
                .limit(ROWS_SHOWN)
                .forEach(text::add);
        return text;
    }

    /** Takes in a reply; the engine's complaint ends the session. */
    private void take(QelHandshakeData reply) {
        if (reply.hasMessageDialog()) throw new IllegalStateException(reply.getMessageDialog().getMessage());
        workbook.update(reply);
    }

    private void section(String title, Object text) {
        out.println("\n" + title + "\n");
        out.print(text.toString().indent(2));
    }
}
