// An ODBC driver that stands in for that of SQL Server. It writes down what it is told and answers every
// query with one number. The test leads it by the environment: SERVER_LOG names the file, SERVER_ANSWER is
// the number, SERVER_DOWN lets connections break, SERVER_SILENT lets them wait for an answer as long as they
// were told to, without the time that it takes, SERVER_DEADLOCK stops the next statement, SERVER_LATE lets
// its answer come too late.

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <sqlext.h>
#include <string>

namespace {

struct Connection {
    bool dead = false;
};
struct Statement {
    Connection* connection;
    int patience = 0; // in seconds
    bool selects = false, inserts = false;
    int result = 0; // of an insert: first its rows, then its key
    int row = 0;
};
const char *error = "", *state = "08S01";
SQLINTEGER serversNumber = 1; // of the error

int answer() {
    return std::atoi(getenv("SERVER_ANSWER"));
}

bool isDown() {
    return getenv("SERVER_DOWN") != nullptr;
}

std::string latin(const SQLWCHAR* text, SQLINTEGER size) {
    std::string result;
    for (SQLINTEGER i = 0; size < 0 ? text[i] != 0 : i < size; ++i)
        result += text[i] < 128 ? char(text[i]) : '?';
    return result;
}

void writeDown(const std::string& text) {
    if (std::FILE* log = std::fopen(getenv("SERVER_LOG"), "a")) {
        std::fputs((text + "\n").c_str(), log);
        std::fclose(log);
    }
}

} // namespace

extern "C" {

SQLRETURN SQLAllocHandle(SQLSMALLINT kind, SQLHANDLE parent, SQLHANDLE* handle) {
    if (kind == SQL_HANDLE_STMT)
        *handle = new Statement{static_cast<Connection*>(parent)};
    else
        *handle = new Connection;
    return SQL_SUCCESS;
}
SQLRETURN SQLFreeHandle(SQLSMALLINT kind, SQLHANDLE handle) {
    if (kind == SQL_HANDLE_STMT)
        delete static_cast<Statement*>(handle);
    else
        delete static_cast<Connection*>(handle);
    return SQL_SUCCESS;
}
SQLRETURN SQLSetEnvAttr(SQLHENV, SQLINTEGER, SQLPOINTER, SQLINTEGER) {
    return SQL_SUCCESS;
}
SQLRETURN SQLSetConnectAttrW(SQLHDBC, SQLINTEGER, SQLPOINTER, SQLINTEGER) {
    return SQL_SUCCESS;
}
SQLRETURN SQLSetStmtAttrW(SQLHSTMT statement, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER) {
    if (attribute == SQL_ATTR_QUERY_TIMEOUT)
        static_cast<Statement*>(statement)->patience = int(reinterpret_cast<SQLULEN>(value));
    return SQL_SUCCESS;
}
SQLRETURN SQLGetConnectAttrW(SQLHDBC connection, SQLINTEGER attribute, SQLPOINTER value, SQLINTEGER,
                             SQLINTEGER*) {
    *static_cast<SQLUINTEGER*>(value) =
        attribute == SQL_ATTR_CONNECTION_DEAD && static_cast<Connection*>(connection)->dead;
    return SQL_SUCCESS;
}
SQLRETURN SQLDriverConnectW(SQLHDBC, SQLHWND, SQLWCHAR*, SQLSMALLINT, SQLWCHAR*, SQLSMALLINT, SQLSMALLINT*,
                            SQLUSMALLINT) {
    writeDown("Connect");
    error = "Nobody answers";
    return isDown() ? SQL_ERROR : SQL_SUCCESS;
}
SQLRETURN SQLDisconnect(SQLHDBC) {
    return SQL_SUCCESS;
}

SQLRETURN SQLExecDirectW(SQLHSTMT handle, SQLWCHAR* sql, SQLINTEGER size) {
    auto& statement = *static_cast<Statement*>(handle);
    const std::string text = latin(sql, size);
    const bool silent = getenv("SERVER_SILENT") != nullptr && !statement.connection->dead;
    state = silent ? "HYT00" : "08S01";
    if (silent) { // once more as long for an answer to its asking the server to stop
        writeDown("Waited " + std::to_string(2 * statement.patience));
        statement.connection->dead = true;
        error = "Timeout expired";
        return SQL_ERROR;
    }
    statement.connection->dead |= isDown();
    if (statement.connection->dead) {
        error = "The line is dead";
        return SQL_ERROR;
    }
    writeDown(text);
    serversNumber = 1;
    if (getenv("SERVER_DEADLOCK")) {
        unsetenv("SERVER_DEADLOCK");
        state = "42000"; // the driver knows no better
        serversNumber = 1205;
        error = "Another one goes first";
        return SQL_ERROR;
    }
    if (getenv("SERVER_LATE")) {
        unsetenv("SERVER_LATE");
        state = "HYT00";
        error = "Timeout expired";
        return SQL_ERROR;
    }
    statement.inserts = text.find("Scope_identity") != std::string::npos;
    statement.selects = !statement.inserts && text.find("Select") != std::string::npos;
    return SQL_SUCCESS;
}
SQLRETURN SQLNumResultCols(SQLHSTMT statement, SQLSMALLINT* count) {
    const auto& s = *static_cast<Statement*>(statement);
    *count = s.inserts ? s.result == 1 : s.selects;
    return SQL_SUCCESS;
}
SQLRETURN SQLRowCount(SQLHSTMT statement, SQLLEN* count) {
    const auto& s = *static_cast<Statement*>(statement);
    *count = s.inserts && s.result == 0 ? answer() : 1;
    return SQL_SUCCESS;
}
// Rows that were not read to their end come again as a number of rows.
SQLRETURN SQLMoreResults(SQLHSTMT statement) {
    auto& s = *static_cast<Statement*>(statement);
    const bool more = s.inserts && (s.result == 0 || (s.result == 1 && s.row < 2));
    s.result += more;
    return more ? SQL_SUCCESS : SQL_NO_DATA;
}
SQLRETURN SQLFetch(SQLHSTMT statement) {
    return static_cast<Statement*>(statement)->row++ ? SQL_NO_DATA : SQL_SUCCESS;
}
SQLRETURN SQLDescribeColW(SQLHSTMT, SQLUSMALLINT, SQLWCHAR* name, SQLSMALLINT, SQLSMALLINT* length,
                          SQLSMALLINT* type, SQLULEN* size, SQLSMALLINT* scale, SQLSMALLINT* nullable) {
    name[0] = 'n';
    name[1] = 0;
    *length = 1;
    *type = SQL_INTEGER;
    *size = 10;
    *scale = 0;
    *nullable = SQL_NULLABLE;
    return SQL_SUCCESS;
}
SQLRETURN SQLColAttributeW(SQLHSTMT, SQLUSMALLINT, SQLUSMALLINT, SQLPOINTER, SQLSMALLINT, SQLSMALLINT*,
                           SQLLEN* type) {
    *type = SQL_VARCHAR;
    return SQL_SUCCESS;
}
SQLRETURN SQLGetData(SQLHSTMT, SQLUSMALLINT, SQLSMALLINT, SQLPOINTER value, SQLLEN, SQLLEN* size) {
    *static_cast<SQLBIGINT*>(value) = answer();
    *size = sizeof(SQLBIGINT);
    return SQL_SUCCESS;
}
// The manager asks for more of an error, but does without.
SQLRETURN SQLGetDiagFieldW(SQLSMALLINT, SQLHANDLE, SQLSMALLINT, SQLSMALLINT, SQLPOINTER, SQLSMALLINT,
                           SQLSMALLINT*) {
    return SQL_ERROR;
}
SQLRETURN SQLGetDiagRecW(SQLSMALLINT, SQLHANDLE, SQLSMALLINT number, SQLWCHAR* code, SQLINTEGER* native,
                         SQLWCHAR* text, SQLSMALLINT, SQLSMALLINT* size) {
    if (number > 1)
        return SQL_NO_DATA;
    for (int i = 0; i < 6; ++i)
        code[i] = SQLWCHAR(state[i]);
    *size = SQLSMALLINT(std::strlen(error));
    for (int i = 0; i <= *size; ++i)
        text[i] = SQLWCHAR(error[i]);
    *native = serversNumber;
    return SQL_SUCCESS;
}
}
