#include "platform/forms/UserStore.h"

#include "platform/text/Case.h"

#include <QCoreApplication>
#include <QSettings>

namespace {

class Store : public QSettings {
public:
    explicit Store(const QString& section)
        : QSettings(IniFormat, UserScope, QCoreApplication::applicationName()) {
        beginGroup(known(childGroups(), section));
    }
    QString keyOf(const QString& key) const { return known(childKeys(), key); }

private:
    // The name as it was first written.
    static QString known(const QStringList& names, const QString& name) {
        const auto found = std::find_if(names.begin(), names.end(),
                                        [&](const QString& old) { return text::same(old, name); });
        return found == names.end() ? name : *found;
    }
};

} // namespace

void userstore::write(const QString& section, const QString& key, const QString& text) {
    Store store(section);
    store.setValue(store.keyOf(key), text);
}

std::optional<QString> userstore::read(const QString& section, const QString& key) {
    Store store(section);
    const QVariant value = store.value(store.keyOf(key));
    return value.isValid() ? std::optional(value.toString()) : std::nullopt;
}
