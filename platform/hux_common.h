#pragma once

#include <memory>
#include <string>
#include <utility>

// What the engine uses of the in-house utility library.

// Conversion between wide text and narrow text, which is UTF-8. What is no character is left out.
class HI18N {
  public:
    static void convert(std::wstring const& wide, std::string& narrow);
    static void convert(std::string const& narrow, std::wstring& wide);
};

class ComMsgMgrInstance {
  public:
    explicit ComMsgMgrInstance(std::string message) : m_message(std::move(message)) {}
    std::string const& getMessage() const { return m_message; }

  private:
    std::string m_message;
};

// The library's exception, which may come without a message.
struct HEXAll {
    std::shared_ptr<ComMsgMgrInstance const> message;
};
