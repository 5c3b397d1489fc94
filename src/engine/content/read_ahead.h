#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "engine/core/assets.h"

namespace Tavro::Engine {

class ContentReader;
class Job;
struct Image;
struct Model;

/// The slow half of one load, done on a worker thread: the files of an asset or scene, and of everything that its JSON
/// names, read and decoded. While it is in use the ordinary loaders find their pictures and models here. Whatever it
/// missed or found broken they read, and report, themselves.
class ReadAhead {
public:
    using Paths = std::unordered_set<std::string>;

    /// Starts to read. What stands below `folder` ("Assets/Patch/", or empty) is taken in place of what stands at the
    /// same path below the root. Of what is named, the `loaded` is passed over.
    ReadAhead(const std::string& path, std::string folder, std::shared_ptr<const Paths> loaded);
    ~ReadAhead();

    bool IsDone() const;

    /// Whether the content has a file that an asset of that path could be made of.
    static bool HasFile(const ContentReader& content, const std::string& path);

    /// Loads that are made while this lives draw on a read-ahead that is done.
    class Use {
    public:
        explicit Use(ReadAhead& ahead);
        ~Use();
        Use(const Use&) = delete;

    private:
        ReadAhead* _before;
    };
    static ReadAhead* InUse();

    /// The path below the folder where the asset stands there, else the path itself.
    std::string Resolve(const std::string& path) const;
    /// Keeps an asset until the whole load is over: a template that a scene uses twenty times is read once.
    void Hold(std::shared_ptr<void> asset) { _held.push_back(std::move(asset)); }

    // Each is handed out once, by the read-ahead that is in use; none otherwise.
    static std::optional<Image> TakePicture(const std::string& path);
    static Asset<Model> TakeModel(const std::string& path);
    static std::optional<std::string> TakeText(const std::string& file);

private:
    struct Files;

    std::shared_ptr<Files> _files;
    std::shared_ptr<const Job> _job;
    std::vector<std::shared_ptr<void>> _held;
};

}  // namespace Tavro::Engine
