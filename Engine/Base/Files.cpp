/*
 * Wraps the system's file calls so that a failure comes back as a result with a readable reason.
 * Write, Append and the Replace functions all end in Put, which creates the folder, opens, writes,
 * optionally flushes, and closes; the Replace functions do this under a temporary name and then
 * rename. Reading builds up from ReadBytes to ReadText to ReadLines, and both listings share
 * Collect. Two things last from call to call: the counter for temporary names and the table of
 * held locks.
 */
#include "Engine/Base/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <system_error>

namespace fs = std::filesystem;

namespace {

// The result is always false, so that a caller can end with "return done || Fail(…)".
bool Fail(std::string* error, const std::string& path, const std::error_code& reason) {
    // Not reason.message(): the linker may take that inline function from a file that is compiled with the check of
    // virtual calls, which CMakeLists.txt turns off for this one.
    if (error) *error = path + ": " + reason.category().message(reason.value());
    return false;
}
// Takes its reason from errno, so it has to be called directly after the system call that failed.
// In a return statement it runs before a Descriptor's destructor, whose close could change errno.
bool Fail(std::string* error, const std::string& path) {
    return Fail(error, path, std::error_code(errno, std::generic_category()));
}

// An open file that closes itself.
class Descriptor {
public:
    // O_CLOEXEC keeps the file from staying open in programs that this process starts. The
    // permissions 0644 count only when O_CREAT makes a new file.
    Descriptor(const std::string& path, int mode) : _number(open(path.c_str(), mode | O_CLOEXEC, 0644)) {}
    ~Descriptor() { Close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    explicit operator bool() const { return _number >= 0; }
    int Number() const { return _number; }
    // Some devices report a full disk only here.
    bool Close() {
        // The number is given up before closing, so the destructor doesn't close it again after an
        // explicit Close. By then the system may have given the same number to another file.
        const int number = std::exchange(_number, -1);
        return number < 0 || close(number) == 0;
    }

private:
    int _number;
};

// One write may take only a part: of 10 bytes with 4 written, the next round offers the other 6. A
// signal that interrupts it before any byte is written (EINTR) is no failure.
bool WriteAll(const Descriptor& file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = write(file.Number(), content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

enum class Flush { No, Yes };

// The mode adds O_TRUNC or O_APPEND. The fsync needs the open descriptor and so comes before
// Close, whose own result decides the last step.
bool Put(const std::string& path, std::string_view content, int mode, Flush flush, std::string* error) {
    if (!Files::CreateFolder(Files::Parent(path), error)) return false;
    Descriptor file(path, O_WRONLY | O_CREAT | mode);
    if (!file || !WriteAll(file, content)) return Fail(error, path);
    if (flush == Flush::Yes && fsync(file.Number()) != 0) return Fail(error, path);
    return file.Close() || Fail(error, path);
}

// A file's new name survives a power cut only after an fsync of its folder.
bool FlushFolderOf(const std::string& path, std::string* error) {
    const std::string parent = Files::Parent(path);
    // A path without a slash has an empty parent, which stands for the current folder.
    const Descriptor folder(parent.empty() ? "." : parent, O_RDONLY | O_DIRECTORY);
    return (folder && fsync(folder.Number()) == 0) || Fail(error, parent);
}

// The temporary file lies in the same folder because a rename is atomic only within one file
// system. If writing or renaming fails, it is removed and the old file stays as it was. If only
// the last flush fails, the result is false although the new content is already in place.
bool PutBesideAndRename(const std::string& path, std::string_view content, Flush flush, std::string* error) {
    const std::string beside = Files::NameForReplacement(path);
    if (!Put(beside, content, O_TRUNC, flush, error) || !Files::Rename(beside, path, error)) {
        unlink(beside.c_str());
        return false;
    }
    return flush == Flush::No || FlushFolderOf(path, error);
}

bool Matches(std::string_view name, std::string_view pattern) {
    if (pattern.empty()) return name.empty();
    if (pattern.front() == '*') {
        // A star first stands for nothing, then swallows one byte and tries again. "a.png" with
        // "*.png": "a.png" doesn't fit ".png", so "a" is swallowed, and the remaining ".png" fits.
        return Matches(name, pattern.substr(1)) || (!name.empty() && Matches(name.substr(1), pattern));
    }
    if (name.empty()) return false;
    // A question mark takes a whole UTF-8 character, which can be several bytes long; other
    // pattern bytes are compared one by one.
    const size_t character = pattern.front() == '?' ? Text::Characters(name).begin().ByteLength() : 1;
    return (pattern.front() == '?' || pattern.front() == name.front()) &&
           Matches(name.substr(character), pattern.substr(1));
}

// An error, such as a missing folder, ends the loop, and what was found until then is returned.
// The system lists entries in no particular order, hence the sorting.
template <class Iterator, class Accept>
std::vector<std::string> Collect(const std::string& folder, Accept accept) {
    std::vector<std::string> paths;
    std::error_code problem;
    Iterator entry(folder, fs::directory_options::skip_permission_denied, problem);
    for (; !problem && entry != Iterator(); entry.increment(problem)) {
        if (accept(*entry)) paths.push_back(entry->path().string());
    }
    std::sort(paths.begin(), paths.end(), Text::Less());
    return paths;
}

// The returned lambda holds only a view of the pattern, so it must not outlive the pattern's text.
auto IsFileLike(std::string_view pattern) {
    return [pattern](const fs::directory_entry& entry) {
        std::error_code ignored;
        return entry.is_regular_file(ignored) && Matches(entry.path().filename().string(), pattern);
    };
}

}  // namespace

namespace Files {

bool Exists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored);
}
bool FolderExists(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}
std::optional<uint64_t> Size(const std::string& path) {
    std::error_code problem;
    const uint64_t size = fs::file_size(path, problem);
    return problem ? std::nullopt : std::optional(size);
}

uint64_t FreeSpace(const std::string& folder) {
    std::error_code problem;
    const fs::space_info space = fs::space(folder, problem);
    // What is available to ordinary users, which can be less than what is free. With the highest
    // number for an unknown answer, a test for too little space doesn't stop the caller.
    return problem ? UINT64_MAX : space.available;
}

// The parts are joined without padding: inode 12 at 5 seconds and 7 nanoseconds gives "12-5.7".
// That is only good for comparing. Writing to the file or changing its permissions gives it
// another mark as well.
std::string Birthmark(const std::string& path) {
    struct stat file {};
    if (stat(path.c_str(), &file) != 0) return "";
    // No program can set this time (ctime), so a copy never has the same one.
    return std::to_string(file.st_ino) + "-" + std::to_string(file.st_ctim.tv_sec) + "." +
           std::to_string(file.st_ctim.tv_nsec);
}

std::optional<Bytes> ReadBytes(const std::string& path, std::string* error) {
    const Descriptor file(path, O_RDONLY);
    struct stat about;
    if (!file || fstat(file.Number(), &about) != 0) return Fail(error, path), std::nullopt;

    // One byte more than the file has: a full buffer would be doubled before the end is seen. A file may also grow
    // meanwhile.
    Bytes content(static_cast<size_t>(about.st_size) + 1, '\0');
    size_t length = 0;
    while (true) {
        const ssize_t got = read(file.Number(), content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) return Fail(error, path), std::nullopt;
        if (got == 0) break;
        length += static_cast<size_t>(got);
        // A read into no space would return 0 and look like the end of the file, so the buffer
        // grows first. For 100 bytes it has 101: the first read can fill 100, the second gets 0
        // and ends the loop. A file that reports size 0 starts with 1 byte, then 2, then 4.
        if (length == content.size()) content.resize(length * 2);
    }
    content.resize(length);
    return content;
}

std::optional<std::string> ReadText(const std::string& path, std::string* error) {
    std::optional<Bytes> content = ReadBytes(path, error);
    return content ? std::optional(Text::Repair(std::move(*content))) : std::nullopt;
}

std::optional<std::vector<std::string>> ReadLines(const std::string& path, std::string* error) {
    const std::optional<std::string> text = ReadText(path, error);
    return text ? std::optional(Text::Lines(*text)) : std::nullopt;
}

bool Write(const std::string& path, std::string_view content, std::string* error) {
    return Put(path, content, O_TRUNC, Flush::No, error);
}
bool Replace(const std::string& path, std::string_view content, std::string* error) {
    return PutBesideAndRename(path, content, Flush::No, error);
}
bool ReplaceDurably(const std::string& path, std::string_view content, std::string* error) {
    return PutBesideAndRename(path, content, Flush::Yes, error);
}
std::string NameForReplacement(const std::string& path) {
    // The process number keeps two processes apart, the atomic counter two calls in one process.
    // The first call in process 812 makes "a.json.812-1.new" of "a.json".
    static std::atomic<unsigned> s_count = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(++s_count) + ".new";
}
bool Append(const std::string& path, std::string_view content, std::string* error) {
    // With O_APPEND the system moves to the current end of the file at each write, even if another
    // process has made it longer since it was opened.
    return Put(path, content, O_APPEND, Flush::No, error);
}

bool Flush(const std::string& path, std::string* error) {
    // Reading access is enough: fsync writes out the file's data no matter which descriptor it was
    // written through.
    const Descriptor file(path, O_RDONLY);
    if (!file || fsync(file.Number()) != 0) return Fail(error, path);
    return FlushFolderOf(path, error);
}

bool FlushAll(const std::string& path, std::string* error) {
    const Descriptor folder(path, O_RDONLY | O_DIRECTORY);
    // This flushes the whole file system that the folder is on, so it also waits for unrelated
    // files there.
    return (folder && syncfs(folder.Number()) == 0) || Fail(error, path);
}

bool TryHold(const std::string& path) {
    static std::map<std::string, int> s_held;  // open until the process ends
    // The lock belongs to one opening of the file. Without this test, a second call would open it
    // again and be refused by this process's own lock. The table compares paths as text, so a file
    // should be named with the same spelling each time.
    if (s_held.contains(path)) return true;
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    // Nothing is remembered here, so the next call tries to open the file again.
    if (file < 0) return true;
    // Only EWOULDBLOCK means that somebody else has the lock. After any other error the file is
    // kept open and counts as held.
    if (flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(file);
        return false;
    }
    // The bare number is kept instead of a Descriptor, because closing the file would release the
    // lock.
    s_held.emplace(path, file);
    return true;
}

bool Rename(const std::string& from, const std::string& to, std::string* error) {
    // Both names must be on the same file system; the system doesn't move content to another one.
    return rename(from.c_str(), to.c_str()) == 0 || Fail(error, from);
}
bool Delete(const std::string& path, std::string* error) {
    std::error_code problem;
    // A symbolic link is removed itself, not what it points to.
    fs::remove_all(path, problem);
    return !problem || Fail(error, path, problem);
}
bool CreateFolder(const std::string& path, std::string* error) {
    // Parent gives an empty path for a bare file name, and then there is nothing to create.
    if (path.empty() || FolderExists(path)) return true;
    std::error_code problem;
    fs::create_directories(path, problem);
    // The folder's existence decides, not the error code, so it is fine if another process creates
    // it at the same moment. A file of that name is a failure.
    return FolderExists(path) || Fail(error, path, problem);
}

std::vector<std::string> List(const std::string& folder, std::string_view pattern) {
    return Collect<fs::directory_iterator>(folder, IsFileLike(pattern));
}
std::vector<std::string> ListRecursively(const std::string& folder, std::string_view pattern) {
    // Links to folders are not followed, so a link back to a parent can't cause an endless walk.
    return Collect<fs::recursive_directory_iterator>(folder, IsFileLike(pattern));
}

std::string Join(std::string_view folder, std::string_view name) {
    std::string path(folder);
    // An empty folder adds no slash, which would turn a relative name into an absolute path.
    if (!path.empty() && !path.ends_with('/')) path += '/';
    return path += name;
}
std::string Parent(std::string_view path) {
    const size_t slash = path.rfind('/');
    if (slash == path.npos) return "";
    // At least one character stays, so "/a" gives "/" and not the empty text that means no folder.
    return std::string(path.substr(0, std::max<size_t>(slash, 1)));
}
// Without a slash, npos + 1 wraps to 0 and the whole path is the name.
std::string Name(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
std::string Stem(std::string_view path) {
    const std::string name = Name(path);
    return name.substr(0, name.size() - Extension(path).size());
}
std::string Extension(std::string_view path) {
    const std::string name = Name(path);
    const size_t point = name.rfind('.');
    // A point at the start belongs to the name: ".hidden" has no extension. Only the last point
    // counts, so "a.tar.gz" gives ".gz" and its stem is "a.tar".
    return point == name.npos || point == 0 ? "" : name.substr(point);
}

std::string ToAddress(const std::string& path) {
    std::error_code ignored;
    std::string address = "file://";
    for (char c : fs::absolute(path, ignored).lexically_normal().string()) {
        constexpr std::string_view Plain = "/-._~";
        constexpr char Hex[] = "0123456789ABCDEF";
        // Unsigned, because a negative char would be no valid argument for isalnum or index into
        // Hex. Each byte from 0x80 up is escaped, so "ä" becomes "%C3%A4". A percent sign becomes
        // "%25", which lets FromAddress restore it.
        const auto byte = static_cast<unsigned char>(c);
        if ((byte < 0x80 && std::isalnum(byte)) || Plain.find(c) != Plain.npos) address += c;
        else (address += '%').append({Hex[byte >> 4], Hex[byte & 15]});
    }
    return address;
}

std::optional<std::string> FromAddress(std::string_view address) {
    constexpr std::string_view Scheme = "file://";
    if (!address.starts_with(Scheme)) return std::nullopt;
    address.remove_prefix(Scheme.size());
    if (!address.starts_with('/')) return std::nullopt;  // another machine's file

    std::string path;
    for (size_t i = 0; i < address.size(); ++i) {
        if (address[i] != '%') {
            path += address[i];
            continue;
        }
        const std::string digits(address.substr(i + 1, 2));
        char* end = nullptr;
        const long byte = std::strtol(digits.c_str(), &end, 16);
        // strtol alone would accept a space or a sign, as in "%+5", so the first digit is tested
        // separately. The end pointer rejects "%4G", the size a "%4" at the end of the address. A
        // zero byte would cut the path short in system calls.
        if (digits.size() != 2 || end != digits.c_str() + 2 || !std::isxdigit(digits[0]) || byte == 0) {
            return std::nullopt;
        }
        path += static_cast<char>(byte);
        // Skips the two digits; the loop itself steps over the percent sign.
        i += 2;
    }
    return path;
}

}  // namespace Files
