/*
 * Packs and unpacks bytes with zlib and libzip, and turns them into Base64 or a hash. Unpacking
 * works in chunks and compares the real output with a limit as it goes. Unzip first checks the
 * number of entries and all their names, then splits the entries among a few jobs that share one
 * byte budget. Failures come back as false or nullopt, in some functions with a reason.
 */
#include "Engine/Base/Codecs.h"

#include <fmt/format.h>
#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <limits>
#include <memory>
#include <vector>

#include "Engine/Base/Files.h"
#include "Engine/Base/Workers.h"

namespace Codecs {

namespace {

constexpr int GzipWindow = 15 + 16;  // the largest window, with a gzip header
constexpr size_t ChunkSize = 64 * 1024;
// Writing thousands of small files takes longer than reading them, so several threads share it.
constexpr size_t FilesPerThread = 300, MostThreads = 2;

// Gives back false so that a caller can report and return in one expression. Functions with an
// optional result put nullopt behind it with a comma.
bool Fail(std::string* error, std::string reason) {
    if (error) *error = std::move(reason);
    return false;
}

// zlib takes pointers to bytes that aren't const, though it only reads its input. The same cast
// serves for output, where the memory behind the view has to be writable.
Bytef* Input(std::string_view bytes) { return reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data())); }

// The name below the folder, with "/" between its parts; none when it would lead elsewhere.
std::optional<std::string> SafeName(std::string_view name) {
    // The last test catches drive letters such as "C:", for which a single character before the
    // colon is enough.
    const bool isAbsolute = name.starts_with('/') || name.starts_with('\\') || name.substr(0, 2).ends_with(':');
    if (isAbsolute) return std::nullopt;
    std::string safe;
    for (const std::string& part : Text::SplitAny(name, "/\\")) {
        // Refused wherever it stands, even in "a/../b", which would stay inside the folder. Empty
        // parts and "." merely drop out: "./a//b" becomes "a/b".
        if (part == "..") return std::nullopt;
        if (part.empty() || part == ".") continue;
        if (!safe.empty()) safe += '/';
        safe += part;
    }
    return safe;
}

struct CloseArchive {
    // Closes the archive without writing anything back.
    void operator()(zip_t* archive) const { zip_discard(archive); }
};
struct CloseEntry {
    void operator()(zip_file_t* entry) const { zip_fclose(entry); }
};
struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};

// Writes one entry and takes its real size off the budget: the sizes that the archive states may be false.
bool UnpackEntry(zip_t* archive, uint64_t index, const std::string& path, std::atomic<int64_t>& budget,
                 std::string* error) {
    const std::unique_ptr<zip_file_t, CloseEntry> entry(zip_fopen_index(archive, index, 0));
    if (!entry) return Fail(error, path + ": " + zip_strerror(archive));
    if (!Files::CreateFolder(Files::Parent(path), error)) return false;
    std::unique_ptr<std::FILE, CloseFile> file(std::fopen(path.c_str(), "wbe"));
    if (!file) return Fail(error, path + ": can't be written");

    std::array<char, ChunkSize> chunk;
    while (true) {
        const zip_int64_t length = zip_fread(entry.get(), chunk.data(), chunk.size());
        if (length < 0) return Fail(error, path + ": damaged in the archive");
        if (length == 0) break;
        // The budget is taken before the chunk is written, and atomically, because several threads
        // draw on it. Once it is below zero it stays there, so other parts fail at their next
        // chunk too.
        if ((budget -= length) < 0) return Fail(error, path + ": the archive unpacks to too much");
        if (std::fwrite(chunk.data(), 1, static_cast<size_t>(length), file.get()) != static_cast<size_t>(length)) {
            return Fail(error, path + ": can't be written");
        }
    }
    // Closing writes out what is still buffered, so a full disk may show only here. The release
    // keeps CloseFile from closing the file a second time.
    return std::fclose(file.release()) == 0 || Fail(error, path + ": can't be written");
}

using Archive = std::unique_ptr<zip_t, CloseArchive>;

Archive OpenArchive(const std::string& path) { return Archive(zip_open(path.c_str(), ZIP_RDONLY, nullptr)); }

}  // namespace

Bytes Gzip(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY);
    // deflateBound gives room enough for a single deflate with Z_FINISH, so no loop is needed; the
    // resize below cuts off what stayed unused.
    Bytes packed(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = Input(bytes);
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = Input(packed);
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<Bytes> Gunzip(std::string_view bytes, size_t limit, std::string* error) {
    z_stream stream{};
    if (inflateInit2(&stream, GzipWindow) != Z_OK) return Fail(error, "out of memory"), std::nullopt;
    // Frees the state of zlib on every way out of the loop.
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    stream.next_in = Input(bytes);
    stream.avail_in = static_cast<uInt>(std::min<size_t>(bytes.size(), std::numeric_limits<uInt>::max()));

    Bytes unpacked;
    std::array<char, ChunkSize> chunk;
    while (true) {
        stream.next_out = Input({chunk.data(), chunk.size()});
        stream.avail_out = ChunkSize;
        const int state = inflate(&stream, Z_NO_FLUSH);
        unpacked.append(chunk.data(), ChunkSize - stream.avail_out);
        // Checked after each chunk, so the memory in use passes the limit by no more than one
        // chunk of 64 KiB.
        if (unpacked.size() > limit) return Fail(error, "unpacks to more than is allowed"), std::nullopt;
        if (state == Z_STREAM_END) return unpacked;
        if (state != Z_OK) {
            // When the input runs out before the end of the stream, inflate can't go on and sets
            // no message; an empty avail_in then tells "cut off" from other damage.
            return Fail(error, stream.msg ? stream.msg : stream.avail_in == 0 ? "cut off" : "damaged"), std::nullopt;
        }
    }
}

bool Unzip(const std::string& archivePath, const std::string& folder, std::string* error, UnzipLimits limits,
           const std::stop_token& stop) {
    const Archive archive = OpenArchive(archivePath);
    if (!archive) return Fail(error, archivePath + ": is no readable archive");
    const auto count = static_cast<uint64_t>(zip_get_num_entries(archive.get(), 0));
    if (count > limits.files) return Fail(error, archivePath + ": holds too many files");

    std::vector<std::string> names;
    for (uint64_t i = 0; i < count; ++i) {
        const char* const raw = zip_get_name(archive.get(), i, ZIP_FL_ENC_GUESS);
        // An entry whose name can't be read is passed on as "..", which SafeName refuses. So raw
        // isn't null in the lines below.
        const std::optional<std::string> name = SafeName(raw ? raw : "..");
        if (!name) return Fail(error, archivePath + ": has a name that leads out of the folder");
        const bool isFolder = std::string_view(raw).ends_with('/') || std::string_view(raw).ends_with('\\');
        // SafeName drops a closing slash. It is put back as the mark by which unpack tells folders
        // from files. Every entry gets a name here, because the index into names is also the index
        // in the archive.
        names.push_back(isFolder ? *name + "/" : *name);
    }

    // Each part opens the archive for itself: threads can't share a zip_t.
    struct Part {
        size_t from, to;
        std::string error;
    };
    // Signed, so that it can fall below zero; a limit above INT64_MAX is cut down first, or the
    // cast would make it negative.
    std::atomic<int64_t> budget = static_cast<int64_t>(std::min<uint64_t>(limits.totalBytes, INT64_MAX));
    const auto unpack = [&](Part& part) {
        const Archive reader = OpenArchive(archivePath);
        if (!reader) part.error = archivePath + ": is no longer readable";
        // An error ends only this part. What was unpacked before it stays on disk.
        for (size_t i = part.from; i < part.to && part.error.empty(); ++i) {
            if (stop.stop_requested()) {
                part.error = archivePath + ": unpacking was stopped";
                break;
            }
            const std::string path = Files::Join(folder, names[i]);
            if (path.ends_with('/')) Files::CreateFolder(path, &part.error);
            else UnpackEntry(reader.get(), i, path, budget, &part.error);
        }
    };
    // Up to 599 entries make one part, 600 or more make two.
    const size_t partCount = std::clamp<size_t>(names.size() / FilesPerThread, 1, MostThreads);
    std::vector<Part> parts;
    for (size_t i = 0; i < partCount; ++i) {
        // Neighbouring parts share their bound, so no entry is left out or done twice: 601 entries
        // give 0 to 300 and 300 to 601, with the end excluded.
        parts.push_back({names.size() * i / partCount, names.size() * (i + 1) / partCount, {}});
    }
    // One worker fewer than there are parts, since the calling thread takes a share in Finish.
    Workers workers(static_cast<int>(partCount) - 1);
    std::vector<Workers::JobPtr> jobs;
    // The jobs keep references into parts, so the vector must be complete before the first job is
    // added and must not grow afterwards.
    for (Part& part : parts) jobs.push_back(workers.Add([&] { unpack(part); }));
    // Finishes the last part first: a worker has begun with the first one, so this thread unpacks another instead of
    // waiting.
    for (; !jobs.empty(); jobs.pop_back()) jobs.back()->Finish();
    // Reports the first failed part in the order of the archive, not the one that failed first in
    // time.
    const auto failed = std::ranges::find_if(parts, [](const Part& part) { return !part.error.empty(); });
    return failed == parts.end() || Fail(error, failed->error);
}

std::optional<Bytes> ReadPacked(const std::string& path, size_t limit) {
    const std::string folder = Files::Parent(path);
    const Archive archive = OpenArchive(folder + ".zip");
    if (!archive) return std::nullopt;
    // Looks for the bare file name, so the archive has to hold its files without the folder in
    // front.
    const std::unique_ptr<zip_file_t, CloseEntry> entry(zip_fopen(archive.get(), Files::Name(path).c_str(), 0));
    if (!entry) return std::nullopt;

    Bytes content;
    std::array<char, ChunkSize> chunk;
    while (true) {
        const zip_int64_t length = zip_fread(entry.get(), chunk.data(), chunk.size());
        if (length == 0) return content;
        // Tested before the chunk is added, so the content never grows past the limit.
        if (length < 0 || content.size() + static_cast<size_t>(length) > limit) return std::nullopt;
        content.append(chunk.data(), static_cast<size_t>(length));
    }
}

namespace {

constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr uint8_t NoDigit = 255;

// The reverse of Alphabet, worked out at compile time. "=" has no digit either, which makes
// FromBase64 refuse it anywhere but in closing position.
constexpr std::array<uint8_t, 256> DigitValues = [] {
    std::array<uint8_t, 256> values{};
    values.fill(NoDigit);
    for (size_t i = 0; i < Alphabet.size(); ++i) values[static_cast<uint8_t>(Alphabet[i])] = static_cast<uint8_t>(i);
    return values;
}();

}  // namespace

std::string ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t there = std::min<size_t>(bytes.size() - i, 3);
        uint32_t group = 0;
        for (size_t k = 0; k < 3; ++k) group = group << 8 | (k < there ? static_cast<uint8_t>(bytes[i + k]) : 0u);
        // A group of n bytes fills n + 1 digits, the rest is "=". The single byte "M" (77) makes
        // the group 0x4D0000, whose first digits are 19 and 16: "TQ==".
        for (size_t k = 0; k < 4; ++k) text.push_back(k <= there ? Alphabet[group >> (18 - 6 * k) & 63] : '=');
    }
    return text;
}

std::optional<Bytes> FromBase64(std::string_view text) {
    if (text.size() % 4 != 0) return std::nullopt;
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    for (size_t i = 0; i < text.size(); i += 4) {
        const bool isLast = i + 4 == text.size();
        // How many "=" end the text: 0, 1 or 2, and only in the last group. Each stands for one
        // missing byte. "TQ==" has 2 and gives one byte; "TR==" is refused below, because its
        // digit 17 leaves a bit set behind that byte.
        const size_t closing = !isLast || text[i + 3] != '=' ? 0 : text[i + 2] == '=' ? 2 : 1;
        uint32_t group = 0;
        for (size_t k = 0; k < 4; ++k) {
            const uint8_t digit = k < 4 - closing ? DigitValues[static_cast<uint8_t>(text[i + k])] : 0;
            if (digit == NoDigit) return std::nullopt;
            group = group << 6 | digit;
        }
        // The bits behind the last byte are always written as zeros.
        if ((group & ((1u << (8 * closing)) - 1)) != 0) return std::nullopt;
        for (size_t k = 0; k < 3 - closing; ++k) bytes.push_back(static_cast<char>(group >> (16 - 8 * k) & 255));
    }
    return bytes;
}

std::string Fingerprint(std::string_view bytes) {
    uint64_t number = 0xCBF29CE484222325u;  // FNV-1a
    // The product wraps at 64 bits, as the hash intends. The cast to unsigned char gives bytes
    // from 128 up the same result whether char is signed or not.
    for (char c : bytes) number = (number ^ static_cast<unsigned char>(c)) * 0x100000001B3u;
    return fmt::format("{:016x}", number);
}

}  // namespace Codecs
