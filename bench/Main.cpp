/*
 * Collects the measures that other files register before main starts, runs the wanted ones in the
 * order of their names and compares each ratio with its goal. The exit code is 1 as soon as one
 * goal is missed.
 */
#include "Measure.h"
#include "platform/forms/Dialogs.h"

#include <QApplication>
#include <QTextStream>

#include <ctime>
#include <map>

namespace {
struct Measure {
    double goal;
    std::function<double()> ratio;
};
/// Nobody is there to answer.
struct NoDialogs : Dialogs {
    Answer message(const Message& message) override { qFatal("%s", qPrintable(message.text)); }
};
std::map<QByteArray, Measure>& measures() {
    // Created at the first call, because bench::add may be called before the global variables of
    // this file are initialized.
    static std::map<QByteArray, Measure> all;
    return all;
}
} // namespace

bool bench::add(const char* name, double goal, std::function<double()> ratio) {
    measures()[name] = {goal, std::move(ratio)};
    return true;
}

double bench::ratio(const std::function<void()>& ours, const std::function<void()>& bare, int runs,
                    const std::function<void()>& before) {
    const auto time = [&](const std::function<void()>& work) {
        if (before)
            before();
        // Taken after the preparation, which therefore isn't counted.
        const std::clock_t start = std::clock();
        work();
        return double(std::clock() - start);
    };
    double our = std::numeric_limits<double>::max(), their = our;
    for (int run = 0; run < runs; ++run) {
        our = qMin(our, time(ours));
        their = qMin(their, time(bare));
    }
    return our / their;
}

// Runs all measures, or those whose names begin with the first word of the command line.
int main(int count, char** words) {
    // Has to be set before the QApplication, which chooses its platform when it is created. A
    // platform given from outside is kept.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_LOGGING_RULES", "*.warning=false"); // windows without a screen complain at every opening
    QApplication application(count, words);
    NoDialogs nobody;
    Dialogs::replace(&nobody);
    // Without a word this is empty, and each name begins with that. "print" also runs the measures
    // of "printengine/", "print/" doesn't.
    const QByteArray wanted = application.arguments().value(1).toUtf8();
    QTextStream out(stdout);
    bool missed = false;
    for (const auto& [name, measure] : measures()) {
        if (!name.startsWith(wanted))
            continue;
        const double ratio = measure.ratio();
        missed |= ratio > measure.goal;
        out << QString("%1 %2 (goal %3)%4\n")
                   .arg(QString::fromUtf8(name), -40)
                   .arg(ratio, 8, 'f', 2)
                   .arg(measure.goal)
                   .arg(ratio > measure.goal ? "  MISSED" : "");
        // Shows the result before the next measure, which may take long.
        out.flush();
    }
    return missed;
}
