#pragma once

#include "layouts/cl_Formeditor_druck.h"
#include "layoutwindows/Blattmarken.h"

#include <QWidget>

class PrintPreview;

/// The first page as a page layout divides it, with its letterhead, and markers around it that the user drags
/// or moves by the arrow keys.
///
///     skizze->zeigen(Laden_Drucklayout(), papier);
///     speichern_Drucklayout({}, skizze->Werte());
class Blattskizze : public QWidget {
    Q_OBJECT
public:
    explicit Blattskizze(QWidget* parent = nullptr);
    ~Blattskizze() override;

    void zeigen(const Drucklayout& blatt, const QPageSize& papier);
    const Drucklayout& Werte() const { return blatt_; }
    void setBriefpapier(const QString& datei); ///< "" for plain paper
    void Briefpapier_lesen();                  ///< again, after its file or the logo was changed

protected:
    void resizeEvent(QResizeEvent* event) override;
    bool event(QEvent* event) override;

private:
    class Marke;

    Blattaufteilung Aufteilung() const;
    void geaendert();
    void zeichnen();
    void anordnen();
    QPoint stelle(const QPointF& twips) const; ///< in this widget
    QString Erklaerung(const QPoint& ort) const;

    PrintPreview* Pic_Blatt;
    QList<Marke*> Marken_;
    std::unique_ptr<cl_Formeditor_druck> Briefpapier_;
    QString Briefpapierdatei_;
    Drucklayout blatt_;
    QPageSize papier_;
    QSizeF mass_; ///< of the paper, in twips
};
