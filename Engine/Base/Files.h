// Files and folders. Paths are UTF-8 with "/" between their parts. Nothing here throws: an operation that can fail
// says so in its result and puts the reason into `error` when one is given.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Base/Text.h"

namespace Files {

bool Exists(const std::string& path);  // a file
bool FolderExists(const std::string& path);
std::optional<uint64_t> Size(const std::string& path);
uint64_t FreeSpace(const std::string& folder);  // bytes; the highest number when the system can't tell
// Tells a file from every copy of it: its inode and the time of its last change. Empty when there is no file.
std::string Birthmark(const std::string& path);

// --- Reading whole files ---
std::optional<Bytes> ReadBytes(const std::string& path, std::string* error = nullptr);
// Without byte-order mark, damaged UTF-8 repaired.
std::optional<std::string> ReadText(const std::string& path, std::string* error = nullptr);
std::optional<std::vector<std::string>> ReadLines(const std::string& path, std::string* error = nullptr);

// --- Writing; missing parent folders are created ---
// Overwrites in place: a kill can leave half a file, so this is only for what can be made again.
bool Write(const std::string& path, std::string_view content, std::string* error = nullptr);
// Readers find the old file or the new one, whatever happens to this process.
bool Replace(const std::string& path, std::string_view content, std::string* error = nullptr);
// The same with an fsync, so that it survives a power cut. That can take longer than a frame.
bool ReplaceDurably(const std::string& path, std::string_view content, std::string* error = nullptr);
// A name in the same folder for the temporary file that is to replace this one. Each call gives another.
std::string NameForReplacement(const std::string& path);
// At the end of the file, in one piece, while others may read it and append to it.
bool Append(const std::string& path, std::string_view content, std::string* error = nullptr);

// Fsync for an existing file and its folder: its content and its name survive a power cut.
bool Flush(const std::string& path, std::string* error = nullptr);

// The same for a whole folder (syncfs): cheaper than an fsync for each file when there are thousands.
bool FlushAll(const std::string& folder, std::string* error = nullptr);

// Locks a file for this process until it ends, by a crash, too. False only while another process has the lock; true
// where files can't be locked.
bool TryHold(const std::string& path);

// --- Moving and removing ---
// Replaces a file that has the new name.
bool Rename(const std::string& from, const std::string& to, std::string* error = nullptr);
// A file, or a folder with everything in it. What isn't there counts as deleted.
bool Delete(const std::string& path, std::string* error = nullptr);
bool CreateFolder(const std::string& path, std::string* error = nullptr);

// --- Listing: full paths, sorted; none when there is no such folder. Patterns know "*" and "?" ---
std::vector<std::string> List(const std::string& folder, std::string_view pattern = "*");
std::vector<std::string> ListRecursively(const std::string& folder, std::string_view pattern = "*");

// --- Paths as texts ---
std::string Join(std::string_view folder, std::string_view name);
std::string Parent(std::string_view path);     // "a/b.png" → "a"
std::string Name(std::string_view path);       // "a/b.png" → "b.png"
std::string Stem(std::string_view path);       // "a/b.png" → "b"
std::string Extension(std::string_view path);  // "a/b.png" → ".png"

// "file:///…", absolute and with percent escapes.
std::string ToAddress(const std::string& path);
// The path of such an address; none for any other.
std::optional<std::string> FromAddress(std::string_view address);

}  // namespace Files

// The folders that the program reads and writes, without closing "/". Tests set temporary ones.
namespace Folders {

const std::string& PersistentData();   // the player's progress and settings
const std::string& TemporaryCache();   // may be emptied at any time
const std::string& ApplicationData();  // what was shipped, read-only
const std::string& Resources();        // "Resources" in it: pictures, sounds, fonts, configuration
const std::string& StreamingAssets();  // "StreamingAssets" in it: files that are read as they are

// The name under which this application keeps its data; the program's file name until it is set.
void SetApplicationName(const std::string& name);
void SetPersistentData(const std::string& path);
void SetTemporaryCache(const std::string& path);
void SetApplicationData(const std::string& path);  // moves the two folders in it as well

}  // namespace Folders
