#pragma once

#include <QtTest>

/// A test is a Qt Test class in tests/ROOM/, one file each:
///
///     class NumbersTest : public QObject {
///         Q_OBJECT
///     private Q_SLOTS:
///         void readsGermanNumbers();
///     };
///     ...
///     REGISTER_TEST(NumbersTest)
///     #include "NumbersTest.moc"
namespace tests {
bool add(const char* name, std::function<QObject*()> make);
}
#define REGISTER_TEST(Class)                                                                                 \
    static const bool registered##Class = tests::add(#Class, []() -> QObject* { return new Class; });
