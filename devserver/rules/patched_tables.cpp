/*
 * Builds the folder of tables that results from a patch. The built-in tables are copied into an
 * emptied target; then the manifest names the bundles, and their table files are written over the
 * copies. A failure on the way leaves the target incomplete.
 */
#include "devserver/rules/patched_tables.h"

#include "devserver/rules/tables.h"
#include "foundation/archive.h"
#include "foundation/files.h"
#include "foundation/json.h"

namespace Tavro::DevServer {

namespace fs = std::filesystem;
using namespace Foundation;

namespace {

// As a patch is built: its folder, which is also the name of the archive that lists the others, and where tables stand.
constexpr const char* PatchFolder = "Android";
// What follows this prefix is the file's place in the target; other files of a bundle are ignored.
constexpr std::string_view TablesInPatch = "Assets/ResourcesAB/tables/";
constexpr uint64_t LargestUnpacked = 512 << 20;

ArchiveFiles ReadBundle(const fs::path& file) {
    try {
        return ReadArchive(ReadContent(file), LargestUnpacked);
    } catch (const ArchiveError& error) {
        // Thrown anew to name the file, and as the type that the header promises.
        throw std::runtime_error(file.string() + " is no bundle: " + error.what());
    }
}

}  // namespace

void CopyPatchedTables(const fs::path& tables, const fs::path& bundles, const fs::path& target) {
    // Tested before anything is removed, so a wrong folder leaves the old target as it was.
    if (!fs::exists(bundles / PatchFolder / PatchFolder))
        throw std::runtime_error(bundles.string() + " holds no patch.");
    fs::remove_all(target);
    fs::create_directories(target);
    fs::copy(tables, target, fs::copy_options::recursive);
    const fs::path folder = bundles / PatchFolder;
    const Json manifest = Json::Parse(ReadBundle(folder / PatchFolder)["manifest.json"]);
    for (const auto& [name, about] : manifest.Members()) {
        for (const auto& [path, content] : ReadBundle(folder / name)) {
            if (!path.starts_with(TablesInPatch)) continue;
            // Normalizing folds "a/../../b" into "../b", so a path that would leave the target
            // shows it at its start, where the next line looks.
            const fs::path file = fs::path(path.substr(TablesInPatch.size())).lexically_normal();
            if (file.is_absolute() || file.string().starts_with("..") || !WriteFile(target / file, content))
                throw std::runtime_error(path + " of the patch can't be written.");
        }
    }
}

}  // namespace Tavro::DevServer
