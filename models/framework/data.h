#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "models/framework/global.h"
#include "models/framework/helper_utils.h"
#include "models/framework/reflection.h"

// A coefficient file: one group named after the class, in it a group for each table.
class QELMData {
  public:
    QELMData() = default;
    virtual ~QELMData() = default;
    QELMData(QELMData const&) = delete;
    QELMData& operator=(QELMData const&) = delete;

    virtual std::string className() const { return "QELMData"; }
    virtual std::string reflect() const = 0;

    // The first root in HUX_DATADIR that holds the file; empty when there is none.
    static std::string getHUXDataDir(std::string const& relativePath);
    // Reads "powercfg/" and the name below a data root. A failure is printed and thrown on.
    static bool readFile(libconfig::Config* config, std::string const& name);
};

// The tables of one coefficient file. A derived class declares them as members, in the order in which they are loaded:
//
//     class QELMKelvraBramData final : public QELMTables {
//         QELM_TABLES(QELMKelvraBramData)
//         QELM_TABLE(float, StandbyCurrent, "STANDBY_CURRENT")  // primitive
//         QELM_TABLE(float, SimVoltage, "SIM_VOLTAGE")          // rail
//     };
//
// getSimVoltage("VCCINT") then answers what the file holds, the unset value for an absent key. Formulas read
// SimVoltage("VCCINT"), where an absent key counts as 0.
class QELMTables : public QELMData {
  public:
    // Empties the tables and reads the file again. False when a table is missing: it and those after it stay empty.
    bool reset();
    bool loadCfgData();

    // The names of the tables, or the sorted keys below a path that begins with a table's name.
    std::vector<std::string> getCfgKeys(std::vector<std::string> path, bool wholeKeys = false) const;
    std::string reflect() const override;

  protected:
    class TableBase {
      public:
        TableBase(QELMTables& owner, char const* member, char const* name)
            : m_owner(owner), m_member(member), m_name(name) {
            owner.m_tables.push_back(this);
        }
        virtual ~TableBase() = default;
        TableBase(TableBase const&) = delete;
        TableBase& operator=(TableBase const&) = delete;

      protected:
        void warnAbsent(std::vector<std::string> const& keys) const;

      private:
        friend class QELMTables;
        virtual void clear() = 0;
        virtual bool load(libconfig::Config& config) = 0;
        virtual std::vector<std::string> keys(std::vector<std::string> const& prefix, bool wholeKeys) const = 0;
        virtual void reflect(QELMReflection& reflection) const = 0;

      protected:
        QELMTables const& m_owner;
        char const* const m_member;
        char const* const m_name;
    };

    template <typename T>
    class Table final : public TableBase {
      public:
        using TableBase::TableBase;

        // What stands in the file; the unset value for an absent key.
        template <typename... Keys>
        T get(Keys const&... keys) const {
            return QELMHelperUtils::getCfgDataFromVar(m_map, keys...);
        }

        // The same, and an absent key is reported once.
        template <typename... Keys>
        T getOrWarn(Keys const&... keys) const {
            return getOrWarnIf(true, keys...);
        }
        // For keys that are made of a user's choice: the file need not know one that means nothing.
        template <typename... Keys>
        T getOrWarnIf(bool isExpected, Keys const&... keys) const {
            T value = get(keys...);
            if (isExpected && qelm::isUnset(value)) warnAbsent({std::string(keys)...});
            return value;
        }

        // The same for formulas: an absent key counts as 0 and is reported once.
        template <typename... Keys>
        T operator()(Keys const&... keys) const {
            T value = getOrWarn(keys...);
            return qelm::isUnset(value) ? T() : value;
        }

        // Whether a group has an entry; one without is reported once. Goes through the whole table.
        template <typename... Keys>
        bool hasAnyOrWarn(Keys const&... group) const {
            const std::vector<std::string> path{std::string(group)...};
            const bool hasAny = !keys(path, false).empty();
            if (!hasAny) warnAbsent(path);
            return hasAny;
        }

      private:
        void clear() override { m_map.clear(); }
        bool load(libconfig::Config& config) override {
            return QELMHelperUtils::loadCfgDataToVar(&config, {m_owner.className(), m_name}, m_map);
        }
        std::vector<std::string> keys(std::vector<std::string> const& prefix, bool wholeKeys) const override {
            return QELMHelperUtils::getCfgKeyVectorFromVar(m_map, prefix, wholeKeys);
        }
        void reflect(QELMReflection& reflection) const override { reflection.map(m_member, m_map); }

        QELMHelperUtils::CfgMap<T> m_map;
    };

  private:
    std::vector<TableBase*> m_tables;
};

#define QELM_TABLES(Class) \
    QELM_GLOBAL(Class)     \
    Class() { reset(); }
#define QELM_TABLE(Type, Name, key)             \
    Table<Type> Name{*this, "m_" #Name, key};   \
    template <typename... Keys>                 \
    Type get##Name(Keys const&... keys) const { \
        return Name.get(keys...);               \
    }
