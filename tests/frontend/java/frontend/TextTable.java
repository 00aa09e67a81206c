package frontend;

import java.util.ArrayList;
import java.util.List;
import java.util.Locale;
import java.util.stream.Collectors;
import java.util.stream.IntStream;

/** A table as text: numbers stand below each other, and columns without any content are left out. */
final class TextTable {
    private final List<String> titles;
    private final List<List<?>> rows = new ArrayList<>();

    TextTable(List<String> titles) {
        this.titles = titles;
    }

    void add(List<?> values) {
        rows.add(values);
    }

    @Override
    public String toString() {
        int[] columns = IntStream.range(0, titles.size())
                .filter(column -> rows.stream().anyMatch(row -> !text(row.get(column)).isEmpty()))
                .toArray();
        List<List<?>> lines = new ArrayList<>();
        lines.add(titles);
        lines.add(titles.stream().map(title -> "-".repeat(width(titles.indexOf(title)))).toList());
        lines.addAll(rows);
        return lines.stream()
                .map(line -> IntStream.of(columns)
                        .mapToObj(column -> padded(text(line.get(column)), column))
                        .collect(Collectors.joining("  "))
                        .stripTrailing() + "\n")
                .collect(Collectors.joining());
    }

    private String padded(String text, int column) {
        String space = " ".repeat(width(column) - text.length());
        boolean isNumber = rows.stream().anyMatch(row -> row.get(column) instanceof Number);
        return isNumber ? space + text : text + space;
    }

    private int width(int column) {
        return Math.max(titles.get(column).length(),
                rows.stream().mapToInt(row -> text(row.get(column)).length()).max().orElse(0));
    }

    private static String text(Object value) {
        if (value == null) return "";
        return value instanceof Float ? String.format(Locale.ROOT, "%.3f", value) : value.toString();
    }
}
