#pragma once

#include <boost/filesystem/path.hpp>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Replaces a file in one step: what is written to newFile() takes the target's place at commit(). Whoever reads the
// target, also after a crash, finds the old file or the new one, never something between. On failure errno tells why.
class QELEFileReplacement {
  public:
    // Asked right before the new file takes the target's place: the last chance to keep the target.
    using Condition = std::function<bool(boost::filesystem::path const& newFile)>;

    explicit QELEFileReplacement(boost::filesystem::path const& target);
    ~QELEFileReplacement();  // deletes the new file unless it was committed
    QELEFileReplacement(QELEFileReplacement const&) = delete;
    QELEFileReplacement& operator=(QELEFileReplacement const&) = delete;

    boost::filesystem::path const& newFile() const { return m_newFile; }  // empty when the target cannot be replaced
    bool commit(Condition const& condition = {});

  private:
    boost::filesystem::path m_target;
    boost::filesystem::path m_newFile;
    int m_descriptor = -1;
};

// The same for a file whose content is at hand.
bool replaceFile(boost::filesystem::path const& target, std::string_view content);

// The whole content, or none when a part of it cannot be read; errno tells why.
std::optional<std::string> readWholeFile(boost::filesystem::path const& path);
