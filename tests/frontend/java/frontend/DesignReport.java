package frontend;

import java.io.IOException;
import java.io.PrintStream;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelOperationData.Type;

/** What a designer wants to know of a design, written as text: how much power, where, and from which supplies. */
public final class DesignReport {
    private final Engine engine;
    private final PrintStream out;
    private final Workbook workbook = new Workbook();

    private DesignReport(Engine engine, PrintStream out) {
        this.engine = engine;
        this.out = out;
    }

    /** Arguments: the design as a spreadsheet export, the project file to write, and the file for the text. */
    public static void main(String[] arguments) throws IOException {
        Path design = Path.of(arguments[0]);
        Path project = Path.of(arguments[1]).toAbsolutePath();
        Files.deleteIfExists(project);
        try (Engine engine = new Engine(); PrintStream out = new PrintStream(arguments[2], StandardCharsets.UTF_8)) {
            DesignReport report = new DesignReport(engine, out);
            report.take(engine.run(Engine.newProjectFrom(design, project), false));
            report.take(engine.run(Type.SAVE_PROJECT));
            out.printf("The design %s on %s%n", design.getFileName(), engine.partName());
            report.showTotal();
            report.showBlocks();
            report.showSupplies();
            report.showFasterClock("radio", 1.25f);
            out.printf("%nSaved as %s%n", project);
            report.take(engine.run(Type.CLOSE_PROJECT));
        }
    }

    private void showTotal() {
        out.printf(Locale.ROOT, "%nIt draws %.1f W at a junction temperature of %s degrees.%n", total(),
                workbook.table("SUMMARY", "Environment").value("Junction Temperature (C)", "FPGA"));
    }

    private float total() {
        Workbook.Table summary = workbook.table("SUMMARY", "Summary");
        return Float.parseFloat((String) summary.value("Total On-Chip Power (W)", "Selection"));
    }

    /** The power of each block that draws any; headings stand above their blocks. */
    private Map<String, Float> blocks() {
        Map<String, Float> blocks = new LinkedHashMap<>();
        String group = "";
        Workbook.Table table = workbook.table("SUMMARY", "On-Chip Power");
        for (int row = 0; row < table.rows().size(); ++row) {
            String name = (String) table.cell(row, "Resource").value();
            Object watts = table.cell(row, "Power (W)").value();
            if (watts == null) group = name + ": ";
            else if (number(watts) > 0) blocks.put((name.startsWith(" ") ? group : "") + name.strip(), number(watts));
        }
        return blocks;
    }

    private void showBlocks() {
        TextTable text = new TextTable(List.of("Block", "Power (W)"));
        blocks().forEach((name, watts) -> text.add(List.of(name, watts)));
        print("Power by block", text);
    }

    /** The supplies that carry any current. */
    private void showSupplies() {
        Workbook.Table supplies = workbook.table("POWER_DESIGN", "Power Design");
        TextTable text = new TextTable(List.of("Supply", "Voltage", "Minimum", "Maximum", "Current (A)", "Power (W)"));
        float sum = 0;
        for (int row = 0; row < supplies.rows().size(); ++row) {
            if (!(supplies.cell(row, "Total (A)").value() instanceof Float amperes)) continue;
            float volts = number(supplies.cell(row, "Voltage").value());
            sum += volts * amperes;
            if (amperes >= 0.0005f) text.add(Arrays.asList(((String) supplies.cell(row, "Supply").value()).strip(),
                    volts, supplies.cell(row, "Min Voltage").value(), supplies.cell(row, "Max Voltage").value(),
                    amperes, volts * amperes));
        }
        print("What the supplies must deliver", text);
        float outside = number(workbook.table("IO", "Summary").value("Power(Off-chip)", "Active Power"));
        out.printf(Locale.ROOT, "%n%.2f W of it heat parts outside the device, at the far end of its pins.%n", outside);
        out.printf(Locale.ROOT, "Another %.2f W are on supplies that the workbook does not list.%n",
                total() - (sum - outside));
    }

    /** Retunes a clock by its name, and tells what follows. */
    private void showFasterClock(String name, float factor) {
        float before = total();
        Map<String, Float> blocksBefore = blocks();
        Workbook.Table clocks = workbook.table("CLOCK", "Clock Configuration");
        int row = clocks.row(name);
        float frequency = number(clocks.cell(row, "Frequency (MHz)").value());
        take(engine.edit(clocks.edit(row, "Frequency (MHz)", factor * frequency)));

        TextTable text = new TextTable(List.of("Block", "Before (W)", "After (W)", "More (W)"));
        blocks().forEach((block, watts) -> {
            float former = blocksBefore.getOrDefault(block, 0f);
            if (Math.abs(watts - former) >= 0.0005f) text.add(List.of(block, former, watts, watts - former));
        });
        text.add(List.of("Total", before, total(), total() - before));
        print(String.format(Locale.ROOT, "If the clock \"%s\" ran at %.1f instead of %.1f MHz", name,
                factor * frequency, frequency), text);
    }

    private static float number(Object value) {
        return value instanceof Number number ? number.floatValue() : 0;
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
}
