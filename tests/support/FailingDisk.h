#pragma once

#include <cerrno>
#include <sqlite3.h>
#include <unistd.h>

/// What the embedded database asks of the system fails as long as this lives.
///
///     const FailingDisk locks("fcntl", +[](int, int, void*) { return errno = ENOLCK, -1; });
class FailingDisk {
public:
    template<class Function>
    FailingDisk(const char* call, Function* instead)
        : call_(call), usual_(system()->xGetSystemCall(system(), call)) {
        system()->xSetSystemCall(system(), call, reinterpret_cast<sqlite3_syscall_ptr>(instead));
    }
    ~FailingDisk() { system()->xSetSystemCall(system(), call_, usual_); }
    FailingDisk(const FailingDisk&) = delete;
    FailingDisk& operator=(const FailingDisk&) = delete;

private:
    static sqlite3_vfs* system() { return sqlite3_vfs_find(nullptr); }
    const char* call_;
    sqlite3_syscall_ptr usual_;
};

/// Nothing can be read, as from a share that is away.
class UnreadableDisk : FailingDisk {
public:
    UnreadableDisk()
        : FailingDisk(
            "pread64", +[](int, void*, size_t, off_t) { return errno = EIO, ssize_t(-1); }) {}
};

/// The disk drops out just as a change is committed, by removing its journal: before that, or only the answer
/// is lost.
class LostCommit : FailingDisk {
public:
    explicit LostCommit(bool stored)
        : FailingDisk(
            "unlink", stored ? +[](const char* path) { return unlink(path), errno = EIO, -1; }
                             : +[](const char*) { return errno = EIO, -1; }) {}
};
