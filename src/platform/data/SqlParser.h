#pragma once

#include "platform/data/SqlTokens.h"
#include "platform/data/SqlTree.h"

/// Reads one statement, in the wordings of the embedded database and of SQL Server alike. Each function reads
/// what it is named after and leaves the parser behind it.
class SqlParser {
public:
    explicit SqlParser(const SqlTokens& tokens) : tokens_(tokens), now_(tokens.all().data()) {}
    SqlStatement statement();

private:
    using Word = QLatin1StringView;

    // SqlParser.cpp
    SqlStatement oneStatement();
    SqlSelect select();
    SqlSelect selectPart();
    void selectList(SqlSelect& select);
    SqlSource sources();
    SqlSource joinedSource();
    SqlSource source();
    QByteArray joinWords();
    SqlInsert insert();
    SqlUpdate update();
    SqlDelete deleteRows();
    void identityInsert();

    // SqlParserExpressions.cpp
    SqlExpression expression();
    SqlExpression negation();
    SqlExpression comparison();
    SqlExpression sum();
    SqlExpression product();
    SqlExpression value();
    SqlExpression nameOrCall();
    SqlExpression cases();
    SqlExpression inList(SqlExpression value);
    std::vector<SqlExpression> expressions();
    SqlExpression operation(const char* name, int place, std::vector<SqlExpression> parts) const;

    // SqlParserDefinitions.cpp
    SqlDefinition create();
    SqlDefinition alter();
    SqlDefinition drop();
    SqlDefinition::Column column();
    void type(SqlDefinition::Column& column);
    void tableParts(SqlDefinition& table);
    void indexParts(SqlDefinition& index);
    void filegroup();

    // Walking
    bool at(const char* word) const { return now_->is(Word(word)); }
    bool follows(const char* word) const { return now_->kind != SqlToken::End && now_[1].is(Word(word)); }
    bool take(const char* word);
    void expect(const char* word);
    bool atName() const; ///< a name that is no keyword
    QString name();
    QString alias();
    int place() const { return now_->place; }
    [[noreturn]] void fail(const QString& reason) const { tokens_.fail(reason, now_->place); }

    /// Counts a level of brackets, minus signs, sums ...: without a limit they would use up the stack.
    class Level {
    public:
        explicit Level(SqlParser& parser) : depth_(parser.depth_), before_(parser.depth_) { parser.enter(); }
        ~Level() { depth_ = before_; }
        Level(const Level&) = delete;
        Level& operator=(const Level&) = delete;

    private:
        int &depth_, before_;
    };
    void enter();

    const SqlTokens& tokens_;
    const SqlToken* now_;
    int literals_ = 0; ///< read so far
    int depth_ = 0;
};
