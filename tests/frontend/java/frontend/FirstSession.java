package frontend;

import java.io.IOException;
import java.io.PrintStream;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.Objects;
import java.util.stream.IntStream;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData.Type;
import ui.data.qel.qeli;

/** A designer's first session, written as text: choose a device, start a project and read the estimate. */
public final class FirstSession {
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
            session.saveProject();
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
    }

    private void showWorkbook() {
        TextTable contents = new TextTable(List.of("Tab", "Power"));
        for (Workbook.Tab tab : workbook.tabs())
            contents.add(List.of("  ".repeat(tab.depth) + tab.title, tab.suffix.replaceAll("[()]", "").strip()));
        section("Workbook", contents);
        for (Workbook.Tab tab : workbook.tabs()) {
            boolean isIdle = tab.suffix.equals("( 0 W )") || tab.type.equals("DEBUG");
            if (!isIdle) for (Workbook.Table table : tab.tables) show(tab.title + ": " + table.title(), table);
        }
    }

    /**
     * Shows a table without the rows at its end that nobody has touched, and without the columns in which the others do
     * not differ from those.
     */
    private void show(String title, Workbook.Table table) {
        List<List<Object>> rows = table.values();
        List<Object> untouched = rows.isEmpty() ? List.of() : rows.get(rows.size() - 1);
        int end = rows.size();
        while (end > 0 && rows.get(end - 1).equals(untouched)) --end;
        boolean isForm = rows.size() - end > 1;
        List<List<Object>> shown = isForm ? rows.subList(0, end) : rows;
        if (shown.isEmpty()) return;
        int[] columns = IntStream.range(0, table.columns().size())
                .filter(c -> !isForm || shown.stream().anyMatch(row -> !Objects.equals(row.get(c), untouched.get(c))))
                .toArray();
        TextTable text = new TextTable(IntStream.of(columns).mapToObj(table.columns()::get).toList());
        for (List<Object> row : shown) text.add(IntStream.of(columns).mapToObj(row::get).toList());
        section(title, text);
    }

    private void saveProject() {
        take(engine.run(Type.SAVE_PROJECT));
        out.println("\nSaved as " + qeli.QELEGuiInterface_getProjectPath(engine.peer));
    }

    /** Takes in a reply; the engine's complaint ends the session. */
    private void take(QelHandshakeData reply) {
        if (reply.hasMessageDialog()) throw new IllegalStateException(reply.getMessageDialog().getMessage());
        workbook.update(reply);
    }

    private void section(String title, TextTable table) {
        out.println("\n" + title + "\n");
        out.print(table.toString().indent(2));
    }
}
