#include "Data/Saves/SaveFile.h"

#include <chrono>

#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Threads.h"

namespace {

// Tries several times: too many open files or a virus scanner may keep a file from being opened for a moment.
std::optional<std::string> ReadPatiently(const std::string& path, std::string* error) {
    constexpr int Attempts = 6;
    constexpr std::chrono::milliseconds Pause(30);
    std::optional<std::string> text = Files::ReadText(path, error);
    for (int attempt = 1; !text && attempt < Attempts; ++attempt) {
        std::this_thread::sleep_for(Pause);
        text = Files::ReadText(path, error);
    }
    return text;
}

}  // namespace

SaveFile::SaveFile(std::string path) : _path(std::move(path)) {}

SaveFile::~SaveFile() {
    {
        const std::lock_guard lock(_gate);
        _ends = true;
    }
    _asked.notify_one();
    if (_flusher.joinable()) _flusher.join();
}

bool SaveFile::Exists() const { return Files::Exists(_path) || Files::Exists(CopyPath()); }

SaveFile::Found SaveFile::Read(const Reader& accept, std::string* error) {
    for (const std::string& path : {_path, CopyPath()}) {
        if (!Files::Exists(path)) continue;
        std::string reason;
        const std::optional<std::string> text = ReadPatiently(path, &reason);
        if (!text) {
            if (error) *error = reason;
            return Found::Unreadable;
        }
        if (accept(*text, &reason)) {
            // After an fsync the next write may keep this save as the copy. It takes no time when the save is on the
            // device already, as nearly always.
            const std::lock_guard lock(_gate);
            if (path == _path && Files::Flush(path)) _onDevice = _written;
            _isKnown = true;
            return Found::Save;
        }
        if (error && error->empty()) *error = reason;
        const std::string aside = path + ".damaged_" + Dates::Stamp(Dates::Now());
        if (Files::Rename(path, aside)) Log::Warning("The save is damaged and was set aside as " + aside);
    }
    _isKnown = true;
    return Found::Nothing;
}

bool SaveFile::Write(std::string_view text, std::string* error) {
    if (IsUnread()) {
        if (error) *error = _path + " could not be read and is left as it is";
        return false;
    }
    const std::string beside = Files::NameForReplacement(_path);
    if (!Files::Write(beside, text, error)) {
        Files::Delete(beside);
        return false;
    }

    // If the present file is known to be on the device, it becomes the copy. When the process is killed between the two
    // renames, the copy is the only file, and Read takes that.
    std::unique_lock lock(_gate);
    if (_onDevice == _written && Files::Rename(_path, CopyPath())) _copied = _written;
    if (!Files::Rename(beside, _path, error)) {
        Files::Delete(beside);
        return false;
    }
    ++_written;
    _isKnown = true;

    // A wanted fsync may not have finished before this write replaced the file. Then this write needs one instead.
    const bool needsFlush = NeedsFlush();
    lock.unlock();
    if (needsFlush) _asked.notify_one();
    return true;
}

void SaveFile::FlushSoon() {
    {
        std::unique_lock lock(_gate);
        _wanted = _written;
        if (!_flusher.joinable() && !Threads::TryStart(_flusher, &SaveFile::FlushWhenAsked, this)) {
            if (NeedsFlush()) FlushNow(lock);
            return;
        }
    }
    _asked.notify_one();
}

void SaveFile::DeleteCopy() {
    const std::lock_guard lock(_gate);
    Files::Delete(CopyPath());
    _copied = -1;
}

bool SaveFile::NeedsFlush() const { return _copied < _wanted && _onDevice != _written; }

void SaveFile::FlushWhenAsked() {
    std::unique_lock lock(_gate);
    while (true) {
        _asked.wait(lock, [this] { return _ends || NeedsFlush(); });
        if (!NeedsFlush()) return;
        FlushNow(lock);
    }
}

void SaveFile::FlushNow(std::unique_lock<std::mutex>& lock) {
    const int64_t state = _written;
    lock.unlock();
    std::string error;
    const bool isFlushed = Files::Flush(_path, &error);
    lock.lock();
    if (isFlushed) {
        _onDevice = state;
    } else {
        Log::Warning("The save may not have reached the device. " + error);
        _wanted = _copied;  // doesn't try again before the next FlushSoon
    }
}
