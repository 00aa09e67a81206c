#pragma once

#include <boost/property_tree/ptree.hpp>
#include <functional>
#include <map>
#include <string>
#include <vector>

// An XML file and its tree. A path names elements from the top, joined by dots; the first element of a name is taken.
class QELEXmlReadWrite {
  public:
    using AttrMap = std::map<std::string, std::string>;
    using Decoder = std::function<std::string(std::string const&)>;

    explicit QELEXmlReadWrite(std::string path) : m_path(std::move(path)) {}
    explicit QELEXmlReadWrite(boost::property_tree::ptree& tree) : m_tree(tree) {}

    void setXmlPath(std::string path) { m_path = std::move(path); }
    // A path that is no regular file leaves the tree as it is. Without a decoder the text counts as UTF-8, unchecked.
    void parseXml(Decoder const& decode = {});
    void writeXml();
    void clearXmlData() { m_tree.clear(); }
    void getXmlTree(boost::property_tree::ptree& tree) { tree = m_tree; }
    void setXmlTree(boost::property_tree::ptree& tree) { m_tree = tree; }

    void getAttrMap(std::string const& path, AttrMap& attributes) { getAttrMap(path, attributes, m_tree); }
    static void getAttrMap(std::string const& path, AttrMap& attributes, boost::property_tree::ptree& tree);
    void getVectorOfAttrMap(std::string const& path, std::vector<AttrMap>& elements) {
        getVectorOfAttrMap(path, elements, m_tree);
    }
    // One map for each element of that name that has attributes.
    static void getVectorOfAttrMap(std::string const& path, std::vector<AttrMap>& elements,
                                   boost::property_tree::ptree& tree);
    void addAttrMap(std::string const& path, AttrMap const& attributes);
    void addVectorOfAttrMap(std::string const& path, std::vector<AttrMap> const& elements);
    void removeNode(std::string const& path);

    void dumpTree(bool enabled, boost::property_tree::ptree& tree, int indent);

  private:
    std::string m_path;
    boost::property_tree::ptree m_tree;
};
