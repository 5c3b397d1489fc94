/*
 * Packs and unpacks zip archives in memory with libzip. Reading checks each entry against the
 * remaining allowance before it makes room for the content, and one bad entry fails the whole
 * archive. Writing goes through the files in path order and gives them one fixed date, so that
 * equal input makes equal bytes.
 */
#include "foundation/archive.h"

#include <zip.h>

#include <memory>

namespace Tavro::Foundation {

namespace {

using ZipSource = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;
using ZipArchive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

ZipSource SourceOf(std::string_view bytes) {
    // The 0 leaves the bytes with the caller, uncopied, so they must outlive the source.
    return {zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr), &zip_source_free};
}

ZipArchive OpenArchive(const ZipSource& source, int flags) {
    ZipArchive archive(source ? zip_open_from_source(source.get(), flags, nullptr) : nullptr, &zip_discard);
    if (!archive) throw ArchiveError("It is no archive.");
    // Archive and ZipSource now hold a reference each; without the second, closing the archive
    // would free the target that WriteArchive reads back.
    zip_source_keep(source.get());  // the archive has taken it over
    return archive;
}

}  // namespace

ArchiveFiles ReadArchive(std::string_view bytes, uint64_t largestUnpacked) {
    const ZipSource source = SourceOf(bytes);
    const ZipArchive archive = OpenArchive(source, ZIP_RDONLY | ZIP_CHECKCONS);
    ArchiveFiles files;
    uint64_t room = largestUnpacked;
    const auto count = static_cast<uint64_t>(zip_get_num_entries(archive.get(), 0));
    for (uint64_t i = 0; i < count; ++i) {
        zip_stat_t entry;
        if (zip_stat_index(archive.get(), i, 0, &entry) != 0) throw ArchiveError("Its list of files is broken.");
        const std::string path = entry.name;
        // Compared before subtracting, as room is unsigned. With 100 allowed, an entry of 60
        // leaves 40, and one of 50 is then refused.
        if (entry.size > room) throw ArchiveError("It holds too much.");
        room -= entry.size;

        // Asking for more than there is makes the library check the file's sum.
        std::string content(entry.size + 1, '\0');
        const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(archive.get(), i, 0),
                                                                      &zip_fclose);
        // For an entry of 5 bytes the buffer has 6: the first read must give 5, and the second 0
        // for the end.
        if (!file || zip_fread(file.get(), content.data(), content.size()) != static_cast<int64_t>(entry.size) ||
            zip_fread(file.get(), &content.back(), 1) != 0)
            throw ArchiveError(path + " is broken.");
        content.pop_back();
        files[path] = std::move(content);
    }
    return files;
}

std::string WriteArchive(const ArchiveFiles& files) {
    const ZipSource target = SourceOf({});
    ZipArchive archive = OpenArchive(target, ZIP_TRUNCATE);
    for (const auto& [path, content] : files) {
        ZipSource source = SourceOf(content);
        const int64_t index = zip_file_add(archive.get(), path.c_str(), source.get(), ZIP_FL_ENC_UTF_8);
        if (index < 0) throw ArchiveError(path + ": " + zip_strerror(archive.get()));
        // Only a successful add hands the source to the archive; until then ZipSource must free
        // it.
        source.release();
        constexpr uint16_t firstDay = 1 << 5 | 1;  // that an archive can name
        zip_file_set_dostime(archive.get(), static_cast<uint64_t>(index), 0, firstDay, 0);
    }
    if (zip_close(archive.get()) != 0) throw ArchiveError(zip_strerror(archive.get()));
    // A successful zip_close has freed the archive, so it must not be discarded too; after a
    // failure ZipArchive still does that.
    archive.release();

    zip_stat_t written;
    if (zip_source_stat(target.get(), &written) != 0 || zip_source_open(target.get()) != 0)
        throw ArchiveError("The archive can't be read back.");
    std::string bytes(written.size, '\0');
    zip_source_read(target.get(), bytes.data(), bytes.size());
    zip_source_close(target.get());
    return bytes;
}

}  // namespace Tavro::Foundation
