/*
 * Reads an asset's files on a worker thread, follows the paths that its JSON names, and keeps
 * pictures, models and texts until a loader takes them. The worker and the read-ahead share one
 * Files, whose maps have no lock, so nothing may be taken before IsDone answers true. Use sets a
 * variable of its thread, and the static Take methods look there, so loaders need no reference to
 * the read-ahead.
 */
#include "engine/content/read_ahead.h"

#include <algorithm>
#include <map>

#include "engine/content/text_asset.h"
#include "engine/content/workers.h"
#include "engine/core/game.h"
#include "engine/render/image.h"
#include "engine/render/model.h"
#include "foundation/digest.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

// One for each thread, so a read-ahead in use on one thread is invisible to loads on another.
thread_local ReadAhead* readAheadInUse = nullptr;

// Extracting the node moves the value out without a copy, and a second request for the same key
// finds nothing.
template <class T>
std::optional<T> TakeOut(std::map<std::string, T>& from, const std::string& key) {
    auto node = from.extract(key);
    return node ? std::optional(std::move(node.mapped())) : std::nullopt;
}

}  // namespace

/// The worker's until its job is done, then the main thread's.
struct ReadAhead::Files {
    const ContentReader& Content;
    const std::string Folder;
    const std::shared_ptr<const Paths> Loaded;

    Paths Visited{};
    std::map<std::string, Image> Pictures{};
    std::map<std::string, Asset<Model>> Models{};
    std::map<std::string, std::string> Texts{};

    /// Both halves of "Animations/Unit:models/golem" may be paths.
    std::string Resolve(const std::string& path) const {
        if (Folder.empty()) return path;
        // Each half is resolved on its own, since only one may stand in the folder: with
        // "Assets/Patch/", "a:b" becomes "Assets/Patch/a:b" when only "a" is there.
        if (const size_t colon = path.find(':'); colon != std::string::npos)
            return Resolve(path.substr(0, colon)) + ":" + Resolve(path.substr(colon + 1));
        return HasFile(Content, Folder + path) ? Folder + path : path;
    }

    void ReadAll(const std::string& path) {
        for (const auto extension : TextAsset::Extensions) {
            const std::string file = path + std::string(extension);
            if (auto text = Content.ReadText(file)) Texts[file] = std::move(*text);
        }
        Decode(path);
    }

    void Decode(const std::string& path) {
        // The path is marked before its files are read, so descriptions that name each other don't
        // recurse without end.
        if (!Visited.insert(path).second) return;
        if (const auto file = Content.ReadText(path + ".png")) {
            if (auto picture = Image::ReadPng(Foundation::AsBytes(*file))) Pictures[path] = std::move(*picture);
            // Once there is a picture file, even a broken one, no model or description is looked
            // for at this path.
            return;
        }
        if (const auto file = Content.ReadBytes(path + ".glb")) {
            Models[path] = Model::Read(*file, path);
            Follow(Models[path]->Description);
        }
        // A broken description raises an error that ends the job. What was read before it stays in
        // the maps, and the ordinary loaders read the rest.
        if (const auto description = Content.ReadJson(path + ".json")) Follow(*description);
    }

    /// Any text with a folder in it may be the path of an asset.
    void Follow(const Foundation::Json& json) {
        for (const auto& item : json.Items())
            Follow(item);
        for (const auto& [name, value] : json.Members())
            Follow(value);
        if (json.AsString().find('/') == std::string::npos) return;
        for (const auto& path : Foundation::Split(Resolve(json.AsString()), ':')) {
            // Whatever is loaded already is passed over together with all that it names in turn.
            if (!Loaded->contains(path)) Decode(path);
        }
    }
};

ReadAhead::ReadAhead(const std::string& path, std::string folder, std::shared_ptr<const Paths> loaded)
    : _files(new Files{Game::Current().Content, std::move(folder), std::move(loaded)}) {
    const std::string resolved = Resolve(path);
    // Without a file no job is started, and IsDone answers true from the beginning.
    if (!HasFile(_files->Content, resolved)) return;
    // The job shares the files and doesn't refer to the read-ahead, which may therefore be
    // destroyed while the worker still reads.
    _job = Workers::Current().Start([files = _files, resolved] {
        for (const auto& part : Foundation::Split(resolved, ':'))
            files->ReadAll(part);
    });
}

ReadAhead::~ReadAhead() = default;

bool ReadAhead::IsDone() const { return !_job || _job->IsDone(); }

bool ReadAhead::HasFile(const ContentReader& content, const std::string& path) {
    // Of "Animations/Unit:models/golem" only the part before the colon is looked for.
    const std::string whole = path.substr(0, path.find(':'));
    const auto has = [&](std::string_view extension) { return content.Exists(whole + std::string(extension)); };
    // The empty extension covers paths that are written with their own.
    return has(".png") || has(".glb") || std::ranges::any_of(TextAsset::Extensions, has) || has("");
}

// The read-ahead that was in use before is remembered and put back at the end, so uses can nest if
// they end in reverse order.
ReadAhead::Use::Use(ReadAhead& ahead) : _before(std::exchange(readAheadInUse, &ahead)) {}
ReadAhead::Use::~Use() { readAheadInUse = _before; }
ReadAhead* ReadAhead::InUse() { return readAheadInUse; }

std::string ReadAhead::Resolve(const std::string& path) const { return _files->Resolve(path); }

std::optional<Image> ReadAhead::TakePicture(const std::string& path) {
    return InUse() ? TakeOut(InUse()->_files->Pictures, path) : std::nullopt;
}

Asset<Model> ReadAhead::TakeModel(const std::string& path) {
    return InUse() ? TakeOut(InUse()->_files->Models, path).value_or(nullptr) : nullptr;
}

std::optional<std::string> ReadAhead::TakeText(const std::string& file) {
    return InUse() ? TakeOut(InUse()->_files->Texts, file) : std::nullopt;
}

}  // namespace Tavro::Engine
