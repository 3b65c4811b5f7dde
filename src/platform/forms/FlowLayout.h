#pragma once

#include <QLayout>

/// From left to right like QHBoxLayout, going on in another row when there is no more room.
class FlowLayout : public QLayout {
public:
    explicit FlowLayout(int spacing);
    ~FlowLayout() override;

    void addSpacing(int width); ///< between groups

    void addItem(QLayoutItem* item) override { items_ << item; }
    QLayoutItem* itemAt(int index) const override { return items_.value(index); }
    QLayoutItem* takeAt(int index) override;
    int count() const override { return int(items_.size()); }
    QSize sizeHint() const override; ///< all in one row
    QSize minimumSize() const override;
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return arrange({0, 0, width, 0}, false); }
    void setGeometry(const QRect& place) override;

private:
    int arrange(const QRect& place, bool move) const; ///< returns the height

    QList<QLayoutItem*> items_;
};
