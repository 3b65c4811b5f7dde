/*
 * Compares Connection and Recordset with direct calls of SQLite for reading and inserting, and
 * walking over a Recordset with reading it. Database opens one file twice, through a Connection
 * and through a bare handle, so both sides work on the same table. The rows all come from
 * insertText, whose values follow from the row number and are the same in every run.
 */
#include "Measure.h"
#include "platform/data/Recordset.h"
#include "platform/files/Paths.h"

#include <QTemporaryDir>

#include <sqlite3.h>

namespace {

constexpr int rowCount = 100'000, insertCount = 20'000;

// Row 100 becomes PU-100 with DN 3, Gruppe 9, EK 100.25, VK 100, Menge 2.5 and Stufe 101.
QString insertText(int row) {
    return QString("Insert into Artikel (Nummer,Matchcode,Kurztext,Gruppe,EK,VK,Menge,Datum,Stufe) values "
                   "(%1,'PU-%1','Rohrbogen 90° DN %2','Gruppe %3',%4.25,%5,%6.5,#03/07/2024 14:05:09#,%7)")
        .arg(row)
        .arg(row % 97)
        .arg(row % 13)
        .arg(row % 1000)
        .arg(row % 50000)
        .arg(row % 7)
        .arg(100 + row % 3);
}

struct Database {
    // Declared first and so destroyed last: the folder goes only after the bare handle and the
    // connection are closed.
    QTemporaryDir folder;
    Connection connection;
    sqlite3* bare = nullptr;

    Database() {
        files::setOffice(folder.path());
        Connection::createFile("C:\\bench.mdb");
        connection.setAddress({.file = "C:\\bench.mdb"});
        connection.open();
        connection.execute("Create table Artikel (Artikel_id counter Constraint [PK_Artikel] Primary Key)");
        for (const char* column :
             {"Nummer LONG", "Matchcode TEXT (50)", "Kurztext TEXT (255)", "Gruppe TEXT (50)", "EK FLOAT",
              "VK CURRENCY", "Menge FLOAT", "Datum DATETIME", "Stufe LONG"})
            connection.execute(QString("Alter table Artikel add column ") + column);
        sqlite3_open(qUtf8Printable(folder.filePath("bench.mdb")), &bare);
    }
    ~Database() { sqlite3_close(bare); }

    void fill(int rows) {
        Transaction transaction(connection);
        for (int row = 0; row < rows; ++row)
            connection.execute(insertText(row));
        transaction.commit();
    }
};

/// The same values copied by a plain loop, each column into a list of its own type.
void readBare(sqlite3* database) {
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, "select * from Artikel", -1, &statement, nullptr);
    // The lists follow the order in which the table was built: 0 is the key, 1 Nummer, 2 to 4 the
    // texts, 5 to 7 the numbers, 8 Datum and 9 Stufe. A new column in between would shift these
    // positions.
    std::vector<qint64> wholes[3];
    std::vector<double> numbers[3];
    std::vector<QString> texts[4];
    while (sqlite3_step(statement) == SQLITE_ROW) {
        int whole = 0, number = 0, text = 0;
        for (const int column : {0, 1, 9})
            wholes[whole++].push_back(sqlite3_column_int64(statement, column));
        for (const int column : {5, 6, 7})
            numbers[number++].push_back(sqlite3_column_double(statement, column));
        for (const int column : {2, 3, 4, 8}) {
            const auto* utf8 = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            // SQLite owns the bytes only until the next step, so they are copied at once. Their
            // length is asked for after the text, since fetching the text may convert the value.
            texts[text++].push_back(QString::fromUtf8(utf8, sqlite3_column_bytes(statement, column)));
        }
    }
    sqlite3_finalize(statement);
}

const bool reading = bench::add("data/reading 100,000 rows", 1.2, [] {
    Database database;
    database.fill(rowCount);
    return bench::ratio([&] { Recordset(database.connection, "Select * from Artikel"); },
                        [&] { readBare(database.bare); }, 10);
});

const bool inserting = bench::add("data/inserting 20,000 rows", 1.5, [] {
    Database database;
    QList<QString> texts;
    QList<QByteArray> bareTexts;
    for (int row = 0; row < insertCount; ++row) {
        texts << insertText(row);
        // SQLite does not know dates between # signs, so the bare text carries the same moment as
        // a quoted string, year first.
        bareTexts << insertText(row).replace("#03/07/2024 14:05:09#", "'2024-03-07 14:05:09'").toUtf8();
    }
    // Neither Nummer nor Matchcode is a key, so every round adds the same 20,000 rows again
    // instead of failing. The table grows for both sides alike.
    return bench::ratio(
        [&] {
            Transaction transaction(database.connection);
            for (const QString& text : texts)
                database.connection.execute(text);
            transaction.commit();
        },
        [&] {
            // One transaction around all rows, as on the other side; otherwise SQLite would commit
            // each row by itself. It must also be finished before the other connection can write
            // to the file.
            sqlite3_exec(database.bare, "begin", nullptr, nullptr, nullptr);
            for (const QByteArray& text : bareTexts)
                sqlite3_exec(database.bare, text.constData(), nullptr, nullptr, nullptr);
            sqlite3_exec(database.bare, "commit", nullptr, nullptr, nullptr);
        },
        10);
});

/// As a grid or a report goes over the rows, against reading them.
const bool walking = bench::add("data/walking 100,000 rows by name", 0.4, [] {
    Database database;
    database.fill(rowCount);
    const QString all = "Select * from Artikel";
    Recordset rows(database.connection, all);
    Recordset read;
    return bench::ratio(
        [&] {
            // Back to before the first row, so that next() begins with row 0 in every round.
            // Without it, only the first round would find rows.
            rows.goTo(-1);
            while (rows.next())
                rows["Matchcode"].text(), rows["VK"].number();
        },
        [&] { read.open(database.connection, all); }, 10);
});

} // namespace
