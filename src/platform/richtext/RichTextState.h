#pragma once

#include "platform/richtext/RichText.h"

struct RichText::State {
    State();
    /// `sourceOfOther`: the RTF that says the same, or Null.
    State(const QTextDocument& other, const QString& sourceOfOther);

    QString unchangedSource() const { return document->isModified() ? QString() : source; }

    std::unique_ptr<QTextDocument> document;
    QTextCursor selection; // behind the document, so that it goes first
    QString source;        // what was read; it holds until the document is modified

private:
    void prepare();
};
