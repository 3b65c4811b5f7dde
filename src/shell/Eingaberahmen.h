#pragma once

#include "platform/forms/Controls.h"

#include <QBoxLayout>
#include <QGridLayout>
#include <QGroupBox>
#include <QMap>

#include <functional>

/// Asks before typed text in the frame of that title gets lost.
bool Angaben_verwerfen(const QString& titel);

/// A frame of a command pane: what one operation needs to know, and the button that runs it.
///
///     class FRM_WarengruppeNeu : public Eingaberahmen {
///         FRM_WarengruppeNeu() : Eingaberahmen("FRM_WarengruppeNeu", "Warengruppe") {
///             Zeile("Name:", tx_WGRBezeichnung);
///             Eingaben_["Bezeichnung"] = tx_WGRBezeichnung;     // where an Eingabefehler is mended
///             Knopf("CMD_WGRNeu", "einfügen", [this] { ...; Q_EMIT fertig(); });
class Eingaberahmen : public QGroupBox {
    Q_OBJECT
public:
    Eingaberahmen(const QString& name, const QString& titel);

    /// After each choice in the window that it belongs to. False when the user no longer means what the frame
    /// was opened for.
    virtual bool folgen() { return true; }

Q_SIGNALS:
    void fertig();      ///< the pane can close
    void uebernommen(); ///< what was typed so far is stored

protected:
    Label* Zeile(const QString& beschriftung, QWidget* eingabe);
    void Zeile(QWidget* inhalt); ///< over the whole width
    /// Something that may be changed: ticked first, then its new value can be entered.
    CheckBox* Wahl(const QString& name, const QString& text, QWidget* wert);
    void Hinweis(const QString& text);
    /// Grey words below the buttons, which stand where they do without them.
    Label* Fusszeile(const QString& text = {});
    /// At the lower right, from left to right. Errors are shown and leave the frame as it is.
    QPushButton* Knopf(const QString& name, const QString& text, const std::function<void()>& befehl);

    static TextBox* Textbox(const QString& name, int hoechstens);
    static NumberBox* Faktorbox(const QString& name, Range bereich);
    /// "...", which looks for a file.
    static QPushButton* Suchknopf(const QString& name, const QString& tip);
    /// Some controls side by side; one takes the room.
    static QWidget* Reihe(const QList<QWidget*>& teile, int breiter = 0);

    QMap<QString, QWidget*> Eingaben_; ///< by column

private:
    void Zeile(QWidget* beschriftung, QWidget* eingabe);

    QGridLayout* zeilen_;
    QHBoxLayout* knoepfe_;
};

/// Where a file is read or written: its folder, its name, and a button to look for it.
struct Dateiwahl {
    TextBox *Ordner, *Datei;
    QPushButton* Suchen;

    /// The whole path. What is missing is an Eingabefehler of the column "Datei" or "Ordner".
    QString Pfad() const;
    void leeren() const;
};

/// A frame that works with a file.
class Dateirahmen : public Eingaberahmen {
    Q_OBJECT
protected:
    using Eingaberahmen::Eingaberahmen;
    struct Namen {
        const char *Ordner, *Datei, *Suchen; ///< of the controls
    };
    enum Zweck {
        Lesen,
        Schreiben ///< also into new files
    };
    Dateiwahl Dateizeilen(const Namen& namen, const QString& titel, const QString& filter,
                          Zweck zweck = Lesen);
};
