#include "Measure.h"

#include <QApplication>
#include <QTextStream>

#include <map>

namespace {
struct Measure {
    double goal;
    std::function<double()> ratio;
};
std::map<QByteArray, Measure>& measures() {
    static std::map<QByteArray, Measure> all;
    return all;
}
} // namespace

bool bench::add(const char* name, double goal, std::function<double()> ratio) {
    measures()[name] = {goal, std::move(ratio)};
    return true;
}

double bench::time(const std::function<void()>& work, int runs) {
    qint64 best = std::numeric_limits<qint64>::max();
    for (int run = 0; run < runs; ++run) {
        QElapsedTimer timer;
        timer.start();
        work();
        best = qMin(best, timer.nsecsElapsed());
    }
    return double(best) / 1e9;
}

double bench::ratio(const std::function<void()>& ours, const std::function<void()>& bare, int runs) {
    double our = std::numeric_limits<double>::max(), their = our;
    for (int run = 0; run < runs; ++run) {
        our = qMin(our, time(ours, 1));
        their = qMin(their, time(bare, 1));
    }
    return our / their;
}

// Runs all measures, or those whose names begin with the first word of the command line.
int main(int count, char** words) {
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_LOGGING_RULES", "*.warning=false"); // windows without a screen complain at every opening
    QApplication application(count, words);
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
        out.flush();
    }
    return missed;
}
