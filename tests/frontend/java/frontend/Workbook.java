package frontend;

import java.util.ArrayList;
import java.util.List;
import java.util.stream.IntStream;
import ui.data.qel.Protocol.GenericTreeTableCellData;
import ui.data.qel.Protocol.GenericTreeTableData;
import ui.data.qel.Protocol.GenericTreeTableRowData;
import ui.data.qel.Protocol.GenericTreeTableValueData;
import ui.data.qel.Protocol.QelBookBundleNodeData;
import ui.data.qel.Protocol.QelBookPacketData;
import ui.data.qel.Protocol.QelCellPacket;
import ui.data.qel.Protocol.QelGridComponentData;
import ui.data.qel.Protocol.QelHandshakeData;
import ui.data.qel.Protocol.QelTabPacket;
import ui.data.qel.Protocol.QelTablePacket;

/** What the front end knows of the engine's workbook, kept up to date by the replies. */
public final class Workbook {
    public static final class Cell {
        Object value;  // null when blank
        List<?> choices = List.of();
        boolean editable;
        long id;

        public Object value() {
            return value;
        }
    }

    public record Table(int tab, int id, String title, List<String> columns, List<List<Cell>> rows) {
        public Cell cell(int row, String column) {
            int index = columns.indexOf(column);
            if (index < 0) throw new IllegalArgumentException(title + " has no column " + column + ", but " + columns);
            return rows.get(row).get(index);
        }

        /** The first row that begins with the text. */
        public int row(String name) {
            return IntStream.range(0, rows.size())
                    .filter(row -> rows.get(row).get(0).value() instanceof String text && text.strip().equals(name))
                    .findFirst().orElseThrow(() -> new IllegalArgumentException(title + " has no row " + name));
        }

        /** What the first row that begins with the text holds in a column. */
        public Object value(String name, String column) {
            return cell(row(name), column).value();
        }

        /** The values of all rows; null stands for a blank cell. */
        public List<List<Object>> values() {
            return rows.stream().map(row -> row.stream().map(Cell::value).toList()).toList();
        }

        /** The request that stores a value in a cell. */
        public QelBookPacketData edit(int row, String column, Object value) {
            var cell = QelCellPacket.newBuilder().setRowindex(row).setColumn(columns.indexOf(column));
            cell.setCellId(cell(row, column).id);
            if (value instanceof Integer number) cell.getIntPacketBuilder().setValue(number);
            else if (value instanceof Float number) cell.getFloatPacketBuilder().setValue(number);
            else if (value instanceof String text) cell.getStringPacketBuilder().setValue(text);
            else cell.getStringPacketBuilder();
            return QelBookPacketData.newBuilder()
                    .addTabs(QelTabPacket.newBuilder()
                            .setTabId(tab)
                            .addTables(QelTablePacket.newBuilder().setTableId(id).addCells(cell)))
                    .build();
        }
    }

    public static final class Tab {
        final int id;
        final int depth;  // 0 at the top, 1 for the tabs of a group
        final String type;
        final String title;
        final List<Table> tables = new ArrayList<>();
        String suffix;
        int severity;

        Tab(QelBookBundleNodeData node, int depth) {
            this.depth = depth;
            id = node.getTabIndex();
            type = node.getTypeName();
            title = node.getTitle();
            suffix = node.getLabelSuffix();
            severity = node.getSeverity();
        }
    }

    private final List<Tab> tabs = new ArrayList<>();

    public List<Tab> tabs() {
        return tabs;
    }

    /** The values of all tables. */
    public List<List<List<Object>>> values() {
        return tabs.stream().flatMap(tab -> tab.tables.stream()).map(Table::values).toList();
    }

    /** Takes in a reply: the whole book, or the cells that changed. */
    public void update(QelHandshakeData reply) {
        if (reply.hasBookBundle()) {
            tabs.clear();
            reply.getBookBundle().getNodesList().forEach(node -> addTab(node, 0));
        }
        for (QelTabPacket packet : reply.getBookPacket().getTabsList()) {
            Tab tab = tabs.stream().filter(t -> t.id == packet.getTabId()).findFirst().orElseThrow();
            tab.suffix = packet.getLabelSuffix();
            tab.severity = packet.getSeverity();
            for (QelTablePacket tablePacket : packet.getTablesList()) {
                if (tablePacket.getCellsCount() == 0) continue;  // only hidden cells have changed
                Table table = tab.tables.stream().filter(t -> t.id == tablePacket.getTableId()).findFirst().orElseThrow();
                for (QelCellPacket cell : tablePacket.getCellsList())
                    update(table.rows.get(cell.getRowindex()).get(cell.getColumn()), cell);
            }
        }
    }

    public Table table(String tab, String title) {
        for (Tab t : tabs)
            for (Table table : t.tables) if (t.type.equals(tab) && table.title.equals(title)) return table;
        throw new IllegalArgumentException("The workbook has no table " + title + " on tab " + tab);
    }

    private void addTab(QelBookBundleNodeData node, int depth) {
        Tab tab = new Tab(node, depth);
        tabs.add(tab);
        for (QelGridComponentData grid : node.getGridsList())
            for (var entry : grid.getTables().getTabsList())
                for (GenericTreeTableData table : entry.getTablesList()) tab.tables.add(table(tab.id, table));
        node.getChildrenList().forEach(child -> addTab(child, depth + 1));
    }

    private static Table table(int tab, GenericTreeTableData data) {
        List<String> columns = new ArrayList<>();
        data.getModel().getHeader().getColumnsList().forEach(column -> columns.add(plain(column.getTitle())));
        List<List<Cell>> rows = new ArrayList<>();
        for (GenericTreeTableRowData row : data.getModel().getRowsList())
            rows.add(row.getCellsList().stream().map(Workbook::cell).toList());
        return new Table(tab, data.getTableIndex(), data.getTitle(), columns, rows);
    }

    /** Headings carry line breaks and spaces as HTML. */
    private static String plain(String heading) {
        return heading.replaceAll("<br>|&nbsp;", " ").replaceAll("<[^>]*>", "").strip();
    }

    private static Cell cell(GenericTreeTableCellData data) {
        Cell cell = new Cell();
        GenericTreeTableValueData value = data.getValue();
        cell.id = data.getCellId();
        cell.editable = data.getEditable();
        cell.value = value.hasIntValue() ? (Object) value.getIntValue()
                : value.hasFloatValue() ? (Object) value.getFloatValue()
                : value.hasTextValue() ? value.getTextValue() : null;
        cell.choices = value.getIntListCount() > 0 ? value.getIntListList()
                : value.getFloatListCount() > 0 ? value.getFloatListList() : value.getTextListList();
        return cell;
    }

    private static void update(Cell cell, QelCellPacket packet) {
        cell.id = packet.getCellId();
        cell.editable = packet.getEditable();
        switch (packet.getValueCase()) {
            case INTPACKET -> {
                cell.value = packet.getIntPacket().hasValue() ? packet.getIntPacket().getValue() : null;
                cell.choices = packet.getIntPacket().getDropDownList();
            }
            case FLOATPACKET -> {
                cell.value = packet.getFloatPacket().hasValue() ? packet.getFloatPacket().getValue() : null;
                cell.choices = packet.getFloatPacket().getDropDownList();
            }
            case STRINGPACKET -> {
                cell.value = packet.getStringPacket().hasValue() ? packet.getStringPacket().getValue() : null;
                cell.choices = packet.getStringPacket().getDropDownList();
            }
            default -> { }
        }
    }
}
