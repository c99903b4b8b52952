/*
 * Replaces files as a whole: the content goes into a draft beside the target, is flushed to disk
 * and then renamed over it. A Draft holds its lock from construction to destruction, so writers of
 * one target follow each other. Failed system calls leave the section without the interpreter lock
 * as FileError and become OSError once that lock is held again.
 */
#include "kit/files.h"

#include <fcntl.h>
#include <pybind11/pybind11.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <set>
#include <utility>

#include "kit/worker.h"

namespace kit {
namespace {

namespace py = pybind11;

struct FileError {
    int code;
    std::string path;
};

// Owns one file descriptor. A moved-from object holds -1, so the descriptor is closed once;
// closing it also ends the lock that Draft takes.
class Descriptor {
  public:
    explicit Descriptor(int fd) : fd_(fd) {}
    Descriptor(Descriptor&& other) noexcept : fd_(std::exchange(other.fd_, -1)) {}
    ~Descriptor() {
        if (fd_ >= 0) ::close(fd_);
    }
    operator int() const { return fd_; }

  private:
    int fd_;
};

// The file beside the target that becomes the new target. All writers of one target share its name and take
// turns by a lock on it, so a writer that was killed leaves one such file at most, and the next one uses it.
class Draft {
  public:
    explicit Draft(const std::string& target) : target_(target), path_(target + ".new"), file_(open()) {}
    // Runs before file_ is closed, so the name is removed while the lock is still held. Later, it
    // could be the next writer's draft.
    ~Draft() {
        if (!published_) ::unlink(path_.c_str());
    }

    void write(const std::string& content) {
        // A draft left by a killed writer may be longer than the new content, and its tail would
        // remain.
        check(::ftruncate(file_, 0));
        for (std::size_t done = 0; done < content.size();) {
            const ssize_t n = ::write(file_, content.data() + done, content.size() - done);
            if (n < 0 && errno == EINTR) continue;
            check(n);
            done += static_cast<std::size_t>(n);
        }
        // The content must be on disk before the rename, or a power cut could leave the new name
        // with incomplete data.
        check(::fsync(file_));
    }

    void publish() {
        check(::rename(path_.c_str(), target_.c_str()));
        published_ = true;
    }

  private:
    Descriptor open() const {
        for (;;) {
            Descriptor file(::open(path_.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | O_NOFOLLOW, 0600));
            check(file);
            while (::flock(file, LOCK_EX) != 0 && errno == EINTR) {
            }
            // Whoever held the lock before may have published or removed the file meanwhile.
            struct stat ours {
            }, named{};
            check(::fstat(file, &ours));
            // The lock belongs to the opened file, not to its name. If writer B waits while A
            // publishes, B ends up with a lock on what is now the target; the name then leads to
            // another file or none, and B opens again.
            if (::stat(path_.c_str(), &named) == 0 && named.st_ino == ours.st_ino &&
                named.st_dev == ours.st_dev)
                return file;
        }
    }

    void check(ssize_t result) const {
        if (result < 0) throw FileError{errno, target_};
    }

    // Must stay declared before file_, whose initializer calls open() and reads path_.
    std::string target_, path_;
    Descriptor file_;
    bool published_ = false;
};

// Runs `f` with the interpreter lock released, and turns its failure into an OSError.
template <class F>
auto unlocked(F f) {
    try {
        // Destroyed before the handler below runs, so the interpreter lock is back when the Python
        // error is set.
        const Unlocked here;
        return f();
    } catch (const FileError& error) {
        // Set again from the saved code, as errno may have changed since the failure.
        errno = error.code;
        PyErr_SetFromErrnoWithFilename(PyExc_OSError, error.path.c_str());
        throw py::error_already_set();
    }
}

auto& unread = *new std::set<std::string>;

}  // namespace

void write_file(const std::string& path, const std::string& content) {
    unlocked([&] {
        Draft draft(path);
        draft.write(content);
        draft.publish();
    });
}

bool create_file(const std::string& path, const std::string& content) {
    return unlocked([&] {
        Draft draft(path);
        // Checked with the draft's lock held: of two callers at once, the second finds the file of
        // the first and answers false.
        if (::access(path.c_str(), F_OK) == 0) return false;
        draft.write(content);
        draft.publish();
        return true;
    });
}

std::string read_file(const std::string& path) {
    return unlocked([&] {
        const Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
        if (file < 0) throw FileError{errno, path};
        std::string content;
        char block[65536];
        for (;;) {
            const ssize_t n = ::read(file, block, sizeof block);
            if (n < 0 && errno == EINTR) continue;
            if (n < 0) throw FileError{errno, path};
            if (n == 0) return content;
            content.append(block, static_cast<std::size_t>(n));
        }
    });
}

std::string read_before_saving(const std::string& path) {
    // Marked before reading: if read_file() throws, the erase is skipped and check_seen() refuses
    // the path until a later call here succeeds.
    unread.insert(path);
    std::string content = read_file(path);
    unread.erase(path);
    return content;
}

void check_seen(const std::string& path) {
    if (!unread.contains(path)) return;
    PyErr_SetString(PyExc_OSError, ("not saved, as it could not be read: " + path).c_str());
    throw py::error_already_set();
}

}  // namespace kit
