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

/** A designer's first session, written as text: choose a device, describe the design and read the estimate. */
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
        Path project = Path.of(arguments[0]).toAbsolutePath();
        Files.deleteIfExists(project);
        try (Engine engine = new Engine(); PrintStream out = new PrintStream(arguments[1], StandardCharsets.UTF_8)) {
            FirstSession session = new FirstSession(engine, out);
            session.chooseDevice("klaa2100");
            session.take(engine.run(Type.NEW_PROJECT, project.toString()));
            session.describeDesign();
            session.showEstimate();
            session.take(engine.run(Type.SAVE_PROJECT));
            out.println("\nSaved as " + project);
            session.take(engine.run(Type.CLOSE_PROJECT));
        }
    }

    private void chooseDevice(String device) {
        engine.select("Device", device);
        TextTable table = new TextTable(List.of("Option", "Selection", "Choices"));
        for (Engine.DropDown list : engine.selection())
            table.add(List.of(list.name(), list.value(), String.join(", ", list.values())));
        print("Device " + engine.partName(), table);
    }

    private void describeDesign() {
        Form clocks = new Form("CLOCK", "Clock Configuration");
        clocks.enter(0, "Name", "system");
        clocks.enter(0, "Frequency (MHz)", 300f);
        clocks.enter(0, "Fanout", 20000);
        clocks.show("Clocks");

        Form blockRams = new Form("BRAM", "BRAM Configuration");
        blockRams.enter(0, "Name", "packet buffer");
        blockRams.enter(0, "Bram Count", 240);
        blockRams.choose(0, "Port A Clock", "system");
        blockRams.choose(0, "Port B Clock", "system");
        blockRams.show("Block RAMs");
    }

    private void showEstimate() {
        show("Power by block", workbook.table("SUMMARY", "On-Chip Power"));
        showSupplies(workbook.table("POWER_DESIGN", "Power Design"));
        show("Estimate", workbook.table("SUMMARY", "Summary"));
    }

    private void show(String title, Workbook.Table table) {
        List<String> columns = table.columns();
        TextTable text = new TextTable(columns);
        for (List<Object> row : table.values())
            text.add(IntStream.range(0, columns.size()).mapToObj(c -> shown(columns.get(c), row.get(c))).toList());
        print(title, text);
    }

    /** The engine sends shares as fractions. */
    private static Object shown(String column, Object value) {
        return column.endsWith("(%)") && value instanceof Float share ? (Object) (100 * share) : value;
    }

    /** The supplies that carry any current. */
    private void showSupplies(Workbook.Table supplies) {
        List<String> columns = List.of("Supply", "Voltage", "Static (A)", "Dynamic (A)", "Total (A)");
        TextTable text = new TextTable(columns);
        for (int i = 0; i < supplies.rows().size(); ++i) {
            int row = i;
            boolean isUsed = supplies.cell(row, "Total (A)").value() instanceof Float amperes && amperes >= 0.001f;
            if (isUsed) text.add(columns.stream().map(column -> supplies.cell(row, column).value())
                    .map(value -> value instanceof String name ? name.strip() : value).toList());
        }
        print("Current by supply", text);
    }

    private void print(String title, TextTable table) {
        out.println("\n" + title + "\n");
        out.print(table.toString().indent(2));
    }

    /** Takes in a reply; the engine's complaint ends the session. */
    private void take(QelHandshakeData reply) {
        if (reply.hasMessageDialog()) throw new IllegalStateException(reply.getMessageDialog().getMessage());
        workbook.update(reply);
    }

    /** A table with many equal rows, to be filled in from the top. */
    private final class Form {
        private final String tab;
        private final String title;

        Form(String tab, String title) {
            this.tab = tab;
            this.title = title;
        }

        private Workbook.Table table() {
            return workbook.table(tab, title);
        }

        void enter(int row, String column, Object value) {
            take(engine.edit(table().edit(row, column, value)));
        }

        /** Takes the choice that contains the text. */
        void choose(int row, String column, String text) {
            enter(row, column, table().cell(row, column).choices.stream()
                    .filter(choice -> choice.toString().contains(text)).findFirst().orElseThrow());
        }

        /** Shows the rows and columns in which anything differs from an untouched row. */
        void show(String heading) {
            List<List<Object>> rows = table().values();
            List<Object> untouched = rows.get(rows.size() - 1);
            List<List<Object>> filled = rows.stream().filter(row -> !row.equals(untouched)).toList();
            int[] columns = IntStream.range(0, untouched.size())
                    .filter(c -> filled.stream().anyMatch(row -> !Objects.equals(row.get(c), untouched.get(c))))
                    .toArray();
            TextTable text = new TextTable(IntStream.of(columns).mapToObj(table().columns()::get).toList());
            filled.forEach(row -> text.add(IntStream.of(columns).mapToObj(row::get).toList()));
            print(heading, text);
        }
    }
}
