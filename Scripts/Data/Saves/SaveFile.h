// One save on the disk. A kill or a full disk during a write leaves the save before it. Beside the file lies the last
// save that is known to have reached the device, so that a power cut or a damaged file costs little.
//
// Writes go through the system's memory and take no longer than copying the text; bringing them to the device takes
// many frames on a phone and happens on a thread of its own.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>

class SaveFile {
public:
    explicit SaveFile(std::string path);
    ~SaveFile();  // waits for the device if it has to
    SaveFile(const SaveFile&) = delete;
    SaveFile& operator=(const SaveFile&) = delete;

    const std::string& Path() const { return _path; }
    bool Exists() const;
    bool IsUnread() const { return !_isKnown && Exists(); }

    enum class Found {
        Nothing,     // no save, or none that was accepted
        Save,        // accepted
        Unreadable,  // it lies there, but the system doesn't hand it out
    };
    // Offers the file's text and, if that is refused, its copy's. What is refused is set aside under another name: the
    // next write must not destroy what somebody might still rescue. The error tells why the first one was refused, even
    // when the second was accepted.
    using Reader = std::function<bool(const std::string& text, std::string* error)>;
    Found Read(const Reader& accept, std::string* error = nullptr);

    // Fails while what lies there is unread.
    bool Write(std::string_view text, std::string* error = nullptr);
    // Soon the device will have what was written last.
    void FlushSoon();
    // What was erased on purpose must not come back.
    void DeleteCopy();

private:
    std::string CopyPath() const { return _path + ".copy"; }
    bool NeedsFlush() const;
    void FlushWhenAsked();
    void FlushNow(std::unique_lock<std::mutex>& lock);  // which is open meanwhile

    const std::string _path;
    bool _isKnown = false;  // what lies there was read or written by this one

    // Each write makes a new state of the file; states are counted.
    std::mutex _gate;  // guards what follows
    std::condition_variable _asked;
    int64_t _written = 0;    // the state that the file has
    int64_t _wanted = -1;    // the newest one that has to survive a power cut
    int64_t _onDevice = -1;  // the newest one that would
    int64_t _copied = -1;    // the one in the copy, which would too
    bool _ends = false;
    std::thread _flusher;  // starts with the first wish
};
