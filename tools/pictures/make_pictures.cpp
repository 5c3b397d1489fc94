// Makes a PNG of every picture on a sheet. content/README.md tells how sheets and symbols are written.

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
#include <stdexcept>

#include "tools/pictures/symbols.h"

namespace {

using std::filesystem::path;

// A file that isn't there gives an empty text, so a drawing that was not kept counts as changed.
std::string TextOf(const path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

void Write(const path& file, const std::string& text) {
    // Flushed before the check, so that a full disk is noticed here and not lost when the stream
    // closes.
    if (!(std::ofstream(file) << text << std::flush)) throw std::runtime_error("can't write " + file.string());
}

// Takes copies, because the argument list needs characters that may be written to.
void Rasterise(std::string drawing, std::string picture) {
    std::string program = "rsvg-convert", option = "-o";
    char* const arguments[] = {program.data(), drawing.data(), option.data(), picture.data(), nullptr};
    pid_t child = 0;
    int status = 0;
    // Waits only if the program started. A status other than 0 covers both a failing exit and a
    // death by signal.
    if (posix_spawnp(&child, program.c_str(), nullptr, nullptr, arguments, environ) != 0 ||
        waitpid(child, &status, 0) != child || status != 0)
        throw std::runtime_error(program + " failed on " + drawing);
}

/// The composed drawings are kept, so that only those that changed are rasterised again.
void MakeSheet(const Tavro::Pictures::Symbols& symbols, pugi::xml_node sheet, const path& kept, const path& pictures) {
    std::filesystem::create_directories(kept);
    std::filesystem::create_directories(pictures);
    std::set<std::string> names;
    for (const pugi::xml_node picture : sheet) {
        const std::string name = picture.attribute("id").value();
        // The set catches doubles here and tells further down which files may stay.
        if (name.empty() || !names.insert(name).second) throw std::invalid_argument("no id of its own: " + name);
        const std::string text = symbols.Compose(sheet, picture);
        const path drawing = kept / (name + ".svg"), made = pictures / (name + ".png");
        if (exists(made) && TextOf(drawing) == text) continue;
        // The old picture goes before the new drawing is written. If the run broke off in between,
        // the next one would otherwise find a matching drawing beside an outdated picture.
        remove(made);
        Write(drawing, text);
        // Compose leaves this attribute in its text, so a change of the settings alone gets here
        // too.
        Write(pictures / (name + ".json"), picture.attribute("data-settings").as_string(R"({"mipmaps": true})"));
        // Moved there when it is whole: half a picture would count as made.
        const path unfinished = kept / (name + ".png");
        Rasterise(drawing, unfinished);
        // Both folders must be on one file system, since a rename can't cross over to another.
        rename(unfinished, made);
    }
    for (const auto& file : std::filesystem::directory_iterator(pictures)) {
        // Clears out pictures that have left the sheet, with their settings. Files are matched by
        // name without extension, so keep nothing else in this folder.
        if (!names.contains(file.path().stem())) remove(file.path());
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 5) {
        std::cerr << "usage: make_pictures <folder of symbols> <sheet> <folder for drawings> <folder for pictures>\n";
        return 2;
    }
    // Set before the first drawing, since the child processes get this environment.
    setenv("RAYON_NUM_THREADS", "1", 1);  // on such small pictures the rasteriser's threads only cost time
    try {
        pugi::xml_document sheet;
        Tavro::Pictures::Read(sheet, arguments[2]);
        MakeSheet(Tavro::Pictures::Symbols(arguments[1]), sheet.document_element(), arguments[3], arguments[4]);
        return 0;
    } catch (const std::exception& error) {
        std::cerr << arguments[2] << ": error: " << error.what() << '\n';
        return 1;
    }
}
