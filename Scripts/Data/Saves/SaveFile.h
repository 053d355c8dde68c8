// A save file that survives kills, full disks and power cuts. When a write fails or is killed half-way, the save before
// it is still there. Beside the file lies its copy: the last save that is known to have been written through to the
// device, in case a power cut damages the file.
//
// Write doesn't wait for the device, so it takes no longer than copying the text. The fsync takes many frames on a
// phone and runs on a thread of its own.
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
    ~SaveFile();  // waits for an fsync that was asked for
    SaveFile(const SaveFile&) = delete;
    SaveFile& operator=(const SaveFile&) = delete;

    const std::string& Path() const { return _path; }
    bool Exists() const;
    bool IsUnread() const { return !_isKnown && Exists(); }

    enum class Found {
        Nothing,     // there is no file, or `accept` refused it and its copy
        Save,        // accepted
        Unreadable,  // there is a file, but it couldn't be opened or read
    };
    // Passes the file's text to `accept` and, if that returns false, the copy's text. A refused file is renamed, not
    // overwritten: something in it may still be rescued by hand. The error says why the first one was refused, even
    // when the second was accepted.
    using Reader = std::function<bool(const std::string& text, std::string* error)>;
    Found Read(const Reader& accept, std::string* error = nullptr);

    // Fails when there is a file that couldn't be read yet.
    bool Write(std::string_view text, std::string* error = nullptr);
    // Starts an fsync in the background, so that the last write survives a power cut.
    void FlushSoon();
    // After the player has erased all progress: the copy would bring it back.
    void DeleteCopy();

private:
    std::string CopyPath() const { return _path + ".copy"; }
    bool NeedsFlush() const;
    void FlushWhenAsked();
    void FlushNow(std::unique_lock<std::mutex>& lock);  // unlocked during the fsync

    const std::string _path;
    bool _isKnown = false;  // this object has read or written the file

    // Every write has a number. These are numbers of writes; −1 = none.
    std::mutex _gate;  // guards all members below
    std::condition_variable _asked;
    int64_t _written = 0;    // the one that is in the file
    int64_t _wanted = -1;    // the newest one that FlushSoon was called for
    int64_t _onDevice = -1;  // the newest one that an fsync has finished for
    int64_t _copied = -1;    // the one that is in the copy, where it survives a power cut as well
    bool _ends = false;
    std::thread _flusher;  // starts with the first FlushSoon
};
