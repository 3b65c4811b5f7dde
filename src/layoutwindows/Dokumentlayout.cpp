#include "layoutwindows/Dokumentlayout.h"

#include "platform/forms/Dialogs.h"
#include "platform/print/PrintDocument.h"

#include <QSignalBlocker>
#include <QTabBar>

Dokumentlayout::Dokumentlayout() : Window("Dokumentlayout") {
    aufbauen();
    Laden(0);
    on(TabStrip1, &QTabBar::currentChanged, this, &Dokumentlayout::Karte_gewaehlt);
    centre();
}

void Dokumentlayout::Einstellung(Beleg Druckform) {
    for (int karte = 0; karte < TabStrip1->count(); ++karte)
        if (TabStrip1->tabText(karte) == Dokumentart::von(Druckform).Name)
            TabStrip1->setCurrentIndex(karte);
    openModal();
}

bool Dokumentlayout::Karte_verlassen() {
    return Werte() == gespeichert_
           || askToSave("Das Dokumentlayout \"" + TabStrip1->tabText(Karte_)
                            + "\" wurde noch nicht gespeichert!\rSollen die Änderungen übernommen werden ?",
                        [this] { return Uebernehmen(), true; });
}

Window::Closing Dokumentlayout::mayClose() {
    return Karte_verlassen() ? Closing::Close : Closing::Stay;
}

void Dokumentlayout::Karte_gewaehlt(int karte) {
    const auto zeigen = [this](int index) {
        const QSignalBlocker still(TabStrip1);
        TabStrip1->setCurrentIndex(index);
    };
    zeigen(Karte_); // it is its entries that the question is about
    if (!Karte_verlassen())
        return;
    Laden(karte);
    zeigen(karte);
}

void Dokumentlayout::Laden(int karte) {
    gespeichert_ = Laden_Dokumentlayout(TabStrip1->tabText(karte));
    Karte_ = karte;
    Voreinstellung_ = false;
    Fenster_fuellen(gespeichert_);
}

void Dokumentlayout::Voreinstellung() {
    Fenster_fuellen(Laden_Dokumentlayout(TabStrip1->tabText(Karte_), true));
    Voreinstellung_ = true;
}

void Dokumentlayout::Uebernehmen() {
    const QString art = TabStrip1->tabText(Karte_);
    if (Voreinstellung_)
        speichern_Dokumentlayout(art, Werte());
    else
        speichern_Dokumentlayout(art, Werte(), gespeichert_);
    Laden(Karte_);
}

/// Each control and the value it stands for.
template<typename Layout, typename Feld>
void Dokumentlayout::Felder(Layout& werte, Feld feld) const {
    const auto reihe = [&](const auto& boxen, auto& zahlen) {
        for (size_t i = 0; i < boxen.size(); ++i)
            feld(boxen[i], zahlen[i]);
    };
    reihe(Tx_Einzug, werte.Einzug);
    reihe(TX_Breite, werte.Breite);
    reihe(tx_Abstand, werte.Abstand);
    reihe(std::array{Lb_adresse, LB_Ladresse, Lb_adresse2}, werte.AdrFont);
    reihe(std::array{LB_NFHeader, LB_NFBez, LB_NFWert}, werte.NFFont);
    reihe(std::array{Lb_Tabheader, lb_tabvalue, Lb_tabsummen}, werte.TabFont);
    feld(Chk_Ladresse, werte.LAdresse);
    feld(cb_nummernfeld, werte.NFLayout);
    feld(Chk_NFBackground, werte.NFBackground);
    feld(Chk_NFTableborder, werte.NFTableborder);
    feld(Chk_tabheaderBackground, werte.TabheaderBackground);
    feld(Chk_tabheaderTableborder, werte.TabheaderTableborder);
    feld(tx_Zeilenabstand, werte.TabZeilen);
}

namespace {

struct zeigen {
    void operator()(NumberBox* box, double wert) const { box->setStored(qRound64(wert)); }
    void operator()(CheckBox* box, int wert) const { box->setChecked(wert != 0); }
    void operator()(ComboBox* box, int wert) const { box->choose(wert != 0); }
    void operator()(Schriftprobe* probe, const QFont& font) const { probe->setSchrift(font); }
};

struct lesen {
    template<typename Zahl>
    void operator()(const NumberBox* box, Zahl& wert) const {
        wert = Zahl(box->stored());
    }
    void operator()(const CheckBox* box, int& wert) const { schalten(box->isChecked(), wert); }
    void operator()(const ComboBox* box, int& wert) const { schalten(box->currentIndex() == 1, wert); }
    void operator()(const Schriftprobe* probe, QFont& font) const { font = probe->Schrift(); }

private:
    /// Every number but 0 means yes.
    static void schalten(bool an, int& wert) {
        if (an != (wert != 0))
            wert = an;
    }
};

/// Horizontal lines, vertical lines, frame: as the check boxes stand for them.
using Linien = std::array<bool, 3>;

Linien Linien_von(int border) {
    using Form = PrintSettings;
    switch (border) {
    case Form::Frame:
        return {false, false, true};
    case Form::FrameAndRows:
        return {true, false, true};
    case Form::Columns:
        return {false, true, false};
    case Form::RowsAndColumns:
        return {true, true, false};
    case Form::Rows:
        return {true, false, false};
    case Form::All:
        return {true, true, true};
    default:
        return {};
    }
}

int Border_von(const Linien& linien) {
    using Form = PrintSettings;
    for (const int border :
         {Form::Frame, Form::FrameAndRows, Form::Columns, Form::RowsAndColumns, Form::Rows})
        if (Linien_von(border) == linien)
            return border;
    return linien[2] ? Form::All : Form::NoBorder;
}

} // namespace

void Dokumentlayout::Fenster_fuellen(const Dokumentlayout_Werte& werte) {
    gezeigt_ = werte;
    LB_NFHeader->setText(TabStrip1->tabText(Karte_));
    Felder(werte, zeigen());
    const Linien linien = Linien_von(werte.TabTableborder);
    for (size_t i = 0; i < linien.size(); ++i)
        Chk_tabborder[i]->setChecked(linien[i]);
}

Dokumentlayout_Werte Dokumentlayout::Werte() const {
    Dokumentlayout_Werte werte = gezeigt_;
    Felder(werte, lesen());
    Linien linien;
    for (size_t i = 0; i < linien.size(); ++i)
        linien[i] = Chk_tabborder[i]->isChecked();
    if (linien != Linien_von(werte.TabTableborder))
        werte.TabTableborder = Border_von(linien);
    return werte;
}
