#pragma once

#include <boost/filesystem/path.hpp>
#include <boost/property_tree/ptree.hpp>
#include <string>

// The value of every cell of the workbook, as an XML file in a project's staging directory:
// Version / Book / tab / table / params, one element for each row with an attribute for each column.
class QELEVersion {
  public:
    static constexpr char PATH[] = "versions/topVersion/version.xml";  // in the staging directory

    explicit QELEVersion(boost::filesystem::path const& stagingDirectory);

    void write();
    // Reads the file; false when there is none or it holds something else. Nothing changes before apply().
    bool parse();
    // Gives the values to the part selection and the current book. Returns a message when the device catalogue does not
    // offer what was selected.
    std::string apply();

  private:
    boost::filesystem::path m_file;
    boost::property_tree::ptree m_tree;
};
