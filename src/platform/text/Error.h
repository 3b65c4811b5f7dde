#pragma once

#include <QString>

#include <exception>

/// The one exception of the program: a number and a text that can be shown to the user as it stands.
///
///     throw Error("Der Vorgang wurde noch nicht gespeichert!");
///     try { ... } catch (const Error& error) { say(error.text()); }
///
/// Handlers need no try block of their own: the guard in platform/forms shows what nobody caught.
class Error : public std::exception {
public:
    explicit Error(const QString& text, int number = 0)
        : number_(number), text_(text), utf8_(text.toUtf8()) {}

    int number() const { return number_; }
    const QString& text() const { return text_; }
    const char* what() const noexcept override { return utf8_.constData(); }

private:
    int number_;
    QString text_;
    QByteArray utf8_;
};
