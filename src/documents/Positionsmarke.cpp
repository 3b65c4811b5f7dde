#include "documents/Positionsmarke.h"

void Positionsmarke::aufheben() {
    zuhoerer_.reset();
    stelle_ = -1;
}

void Positionsmarke::setzen(const Positionsmelder& liste, int stelle) {
    stelle_ = stelle;
    zuhoerer_ = std::make_unique<QObject>();
    QObject* bei = zuhoerer_.get();
    QObject::connect(&liste, &Positionsmelder::eingefuegt, bei, [this](int neue) {
        if (stelle_ >= neue)
            ++stelle_;
    });
    QObject::connect(&liste, &Positionsmelder::entfernt, bei, [this](int alte) {
        if (stelle_ == alte)
            stelle_ = -1;
        else if (stelle_ > alte)
            --stelle_;
    });
    QObject::connect(&liste, &Positionsmelder::verschoben, bei, [this](int von, int nach) {
        if (stelle_ == von)
            stelle_ = nach;
    });
    QObject::connect(&liste, &QObject::destroyed, bei, [this] { stelle_ = -1; });
}
