/*
 * Joins message and function name once, at construction; what() then lends a pointer into the
 * object's own string.
 */
#pragma once

#include <string>

class QELMException {
  public:
    QELMException(char const* message, char const* function) noexcept
        : m_message(std::string("QEL Exception: ") + message + " [ in function: " + function + " ]") {}
    virtual char const* what() const { return m_message.c_str(); }

  private:
    std::string m_message;
};
