/*
 * Builds one growing text out of named values. field() and container() turn their input into
 * pieces, line() joins the pieces and appends them, and Indent changes the depth that line()
 * reads. Whoever writes nested values holds an Indent for as long as they last.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

// Writes the debugging dumps of tables, stores and the engine's objects, all in one layout.
class QELMReflection {
  public:
    enum Mode { MULTI_LINE, SINGLE_LINE };

    explicit QELMReflection(Mode mode = MULTI_LINE) : m_mode(mode) {}

    template <typename T>
    void field(std::string_view name, T const& value) {
        line(name, m_mode == MULTI_LINE ? " = " : " , ", toText(value));
    }

    template <typename Map>
    void map(std::string_view name, Map const& map) {
        container(name, map.size());
        std::size_t index = 0;
        for (auto const& [key, value] : map) {
            const std::string entry = std::string(name) + "[" + std::to_string(index++) + "]";
            // Both guards end with the iteration, so the next entry starts at the same depth as
            // this one; key and value stand one level below their entry.
            Indent level(*this);
            line(entry, " ( Tuple with 2 elements )");
            Indent inner(*this);
            field(entry + "[0]", key);
            field(entry + "[1]", value);
        }
    }

    // The heading of a container; its elements follow one level deeper.
    void container(std::string_view name, std::size_t size) {
        line(name, " ( Container with ", std::to_string(size), " elements )");
    }

    class Indent {
      public:
        explicit Indent(QELMReflection& reflection) : m_reflection(reflection) { ++m_reflection.m_depth; }
        ~Indent() { --m_reflection.m_depth; }
        Indent(Indent const&) = delete;
        Indent& operator=(Indent const&) = delete;

      private:
        QELMReflection& m_reflection;
    };

    std::string const& text() const { return m_text; }

    // Floats with six significant digits, whatever the locale.
    static std::string toText(float value);
    template <typename T>
    static std::string toText(T const& value) {
        // A float takes the overload above; a double comes here and gets six decimals, a bool
        // becomes "0" or "1".
        if constexpr (std::is_arithmetic_v<T>) {
            return std::to_string(value);
        } else {
            return std::string(value);
        }
    }

  private:
    template <typename... Pieces>
    void line(Pieces const&... pieces) {
        // Depth counts only in the multi-line layout; otherwise entries just follow one another.
        if (m_mode == MULTI_LINE) m_text.append(m_depth, '\t');
        (m_text.append(pieces), ...);
        m_text += m_mode == MULTI_LINE ? "\n" : " , ";
    }

    Mode m_mode;
    std::size_t m_depth = 0;
    std::string m_text;
};
