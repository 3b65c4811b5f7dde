#pragma once

#include "parts/Planungslisten.h"
#include "platform/grid/Grid.h"
#include "printwindow/Druckauftrag.h"

#include <QPointer>

#include <variant>

class QBoxLayout;
class Vorgang_VSPreview;

/// A frame that asks what to print: above, what a derived class offers; below, how many copies with which
/// page layout, and the buttons that begin.
class Druckrahmen : public QWidget, private GridListener {
    Q_OBJECT
public:
    /// Closes the windows that still show what was printed last.
    ~Druckrahmen() override;
    /// For a new choice: nothing is ticked, and the copies are those of the settings. The first tick gets the
    /// focus, so the frame must show by then.
    void von_vorn();
    /// For the previews: Vorgang_VSPreview.h.
    std::function<bool(Beleg Druckform, const QList<qint64>& ids)> Speichern;

Q_SIGNALS:
    void gewaehlt(bool vorschau);
    /// These documents have come out, on paper or as a PDF; also later, from a preview.
    void gedruckt(Beleg Druckform, const QList<qint64>& ids);

protected:
    explicit Druckrahmen(const QString& name, QWidget* parent = nullptr);
    void setAngebot(QWidget* angebot); ///< what can be chosen
    /// From left to right; names are counted.
    struct Knopf {
        QString Text;
        bool vorschau;
    };
    void Knoepfe(const QString& name, const QList<Knopf>& knoepfe);

    using Ausgabe = std::variant<Druckauftrag, Planungsauftrag>;
    /// Each gets a window of its own, for each page layout with copies; to look at, only the first layout
    /// counts. What came out before a printer refused the rest isn't printed again, unless its documents were
    /// changed since. False, and the user is told, when there is still something to choose.
    bool drucken(const QList<Ausgabe>& ausgaben, bool vorschau);
    void Inhalt_geaendert() { gedruckt_.clear(); } ///< all of it is printed anew

private:
    void validate(GridEdit& edit) override;
    void Vorschau_schliessen();
    static QStringList Stand_lesen(const Ausgabe& ausgabe);

    struct Druck {
        QString Layout;
        int Kopien;
        Ausgabe was;
        QStringList Stand; ///< when its documents were stored
        bool operator==(const Druck&) const = default;
    };
    QList<Druck> gedruckt_; ///< before one failed
    QBoxLayout* spalte_;
    Grid* Grid_Kopien;
    QList<QPointer<Vorgang_VSPreview>> oVorschau;
};
