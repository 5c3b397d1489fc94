/*
 * Turns the text form of a shader into a Shader, line by line. Declarations before the first pass
 * fill the queue, tags, defaults and uniform text; after that, lines set states of the newest pass
 * until a stage word sends them to its code. Included text runs through the same reader, so it can
 * hold declarations, states or code, depending on where it stands. Any problem ends the parse with
 * an exception that names the shader and the line.
 */
#include "engine/render/shader.h"

#include <sstream>
#include <stdexcept>

namespace Tavro::Engine {

namespace {

// Good for one text only, since the line count, the shader and the current stage carry over from
// line to line.
class ShaderParser {
public:
    ShaderParser(std::string name, const Shader::Includes& includes) : _includes(includes) {
        _shader = std::make_shared<Shader>();
        _shader->Name = std::move(name);
    }

    Asset<Shader> Parse(std::string_view text) {
        ReadLines(std::string(text), /*depth=*/0);
        for (const auto& pass : _shader->Passes) {
            // The stage word already writes a line mark into its code, so empty means that the
            // word never came.
            if (pass.Vertex.empty() || pass.Fragment.empty()) Fail("pass \"" + pass.Name + "\" lacks a stage");
        }
        if (_shader->Passes.empty()) Fail("a shader needs a pass");
        return _shader;
    }

private:
    /// What is included counts as the line that includes it.
    void ReadLines(const std::string& text, int depth) {
        std::istringstream lines(text);
        std::string line;
        while (std::getline(lines, line)) {
            // Only lines of the outermost text count, so an error inside an include names the line
            // of the outermost include.
            if (depth == 0) ++_line;
            std::istringstream words(line);
            std::string word;
            words >> word >> std::ws;
            // The word must stand alone on its line, so code that merely begins with it stays
            // code.
            const bool isStage = (word == "vertex" || word == "fragment") && words.eof();
            // Tested before the code branch, because includes must also work inside a stage. A
            // line of code can't begin with "include" or "pass" as its first word for the same
            // reason.
            if (word == "include") {
                Include(words, depth);
            } else if (word == "pass") {
                // Lines are states again until the next stage word. The pointer leads into the
                // last pass, and adding a pass may move them all in memory, so it must not outlive
                // this step.
                _code = nullptr;
                _shader->Passes.emplace_back();
                words >> _shader->Passes.back().Name;
            } else if (isStage && !_shader->Passes.empty()) {
                auto& pass = _shader->Passes.back();
                _code = word == "vertex" ? &pass.Vertex : &pass.Fragment;
                *_code = NextLineMark();
            } else if (_code) {
                *_code += line + "\n";
            } else if (word.empty() || word.starts_with("//")) {
                continue;
            } else if (_shader->Passes.empty()) {
                ReadDeclaration(word, words);
            } else {
                ReadState(word, words, _shader->Passes.back());
            }
        }
    }

    void Include(std::istringstream& words, int depth) {
        std::string name;
        words >> name;
        const auto text = _includes ? _includes(name) : std::nullopt;
        if (!text) Fail("there is no \"" + name + "\" to include");
        // Stops endless recursion by depth alone: includes may nest eight deep, and a ninth level
        // counts as a circle.
        if (depth == 8) Fail("\"" + name + "\" includes itself");
        ReadLines(*text, depth + 1);
        if (_code) *_code += NextLineMark();
    }

    std::string NextLineMark() const { return "#line " + std::to_string(_line + 1) + "\n"; }

    [[noreturn]] void Fail(const std::string& problem) const {
        throw std::runtime_error("Shader " + _shader->Name + ", line " + std::to_string(_line) + ": " + problem);
    }

    void ReadDeclaration(const std::string& word, std::istringstream& words) {
        if (word == "queue") {
            _shader->Queue = ReadQueue(words);
        } else if (word == "tag") {
            std::string tag, value;
            words >> tag >> value;
            _shader->Tags[tag] = value;
        } else if (word == "global") {
            std::string kind, name;
            words >> kind >> name;
            Declare(kind, name);
            // Without a default the global gets no fallback entry. Fallbacks are kept apart from
            // Defaults, so Has answers no for a global.
            if (!(words >> std::ws).eof()) ReadDefault(kind, name, words, _shader->Fallbacks);
        } else {
            std::string name;
            words >> name;
            Declare(word, name);
            ReadDefault(word, name, words, _shader->Defaults);
        }
    }

    int ReadQueue(std::istringstream& words) const {
        std::string queue;
        words >> queue;
        if (queue == "Background") return Shader::Background;
        if (queue == "Opaque") return Shader::Opaque;
        if (queue == "Cutout") return Shader::Cutout;
        if (queue == "Transparent") return Shader::Transparent;
        if (queue == "Overlay") return Shader::Overlay;
        // A number may lie between the named places: 2900 comes after Cutout at 2450 and before
        // Transparent at 3000.
        int number = 0;
        if (!(std::istringstream(queue) >> number)) Fail("no queue is called \"" + queue + "\"");
        return number;
    }

    // Adds the value to the uniforms of all passes. "texture _MainTex" makes two: the sampler
    // _MainTex and the vec4 _MainTexTiling, whose default ReadDefault sets.
    void Declare(const std::string& kind, const std::string& name) {
        const char* type = kind == "float"                        ? "float"
                           : kind == "int"                        ? "int"
                           : kind == "colour" || kind == "vector" ? "vec4"
                           : kind == "matrix"                     ? "mat4"
                           : kind == "texture"                    ? "highp sampler2D"
                           : kind == "volume"                     ? "highp sampler3D"
                           : kind == "cube"                       ? "samplerCube"
                                                                  : nullptr;
        if (!type) Fail("\"" + kind + "\" is no kind of value");
        if (name.empty()) Fail("the value needs a name");
        _shader->Uniforms += std::string("uniform ") + type + " " + name + ";\n";
        if (kind == "texture") _shader->Uniforms += "uniform vec4 " + name + "Tiling;\n";
    }

    void ReadDefault(const std::string& kind, const std::string& name, std::istringstream& words,
                     ShaderValues& defaults) {
        // The empty texture still makes an entry, so that Has finds the value.
        if (kind == "volume" || kind == "cube") return defaults.Set(name, Asset<Texture>());
        if (kind == "texture") {
            std::string standard;
            words >> standard;
            if (standard != "white" && standard != "clear") Fail("a texture starts white or clear");
            defaults.Set(name, standard == "white" ? Texture::White() : Texture::Clear());
            defaults.Set(name + "Tiling", Vec4(1, 1, 0, 0));
            return;
        }
        if (kind == "matrix") {
            defaults.Set(name, Mat4(1));
            return;
        }
        // All numbers are read as floats, so an int loses its fraction: 1.7 becomes 1. Colours and
        // vectors need all four numbers.
        Vec4 numbers(0);
        const int count = kind == "colour" || kind == "vector" ? 4 : 1;
        for (int i = 0; i < count; ++i) {
            if (!(words >> numbers[i])) Fail(name + " needs " + std::to_string(count) + " numbers");
        }
        if (count == 4) {
            defaults.Set(name, numbers);
        } else if (kind == "int") {
            defaults.Set(name, static_cast<int>(numbers.x));
        } else {
            defaults.Set(name, numbers.x);
        }
    }

    template <class E>
    E ReadName(std::istringstream& words) const {
        std::string name;
        words >> name;
        const auto value = Foundation::ParseEnum<E>(name);
        if (!value) Fail("\"" + name + "\" is none of the names expected here");
        return *value;
    }

    void ReadState(const std::string& word, std::istringstream& words, ShaderPass& pass) const {
        if (word == "blend") {
            pass.Blend = ReadName<BlendMode>(words);
        } else if (word == "depth") {
            pass.Depth = ReadName<DepthTest>(words);
        } else if (word == "cull") {
            pass.Cull = ReadName<CullMode>(words);
        } else if (word == "depthwrite") {
            std::string value;
            words >> value;
            // A name other than On or Off leaves writing on and is stored, so "depthwrite
            // _UserZWrite" lets the material's int decide.
            pass.DepthWrite = value != "Off";
            if (value != "On" && value != "Off") pass.DepthWriteValue = value;
        } else {
            Fail("\"" + word + "\" is no state of a pass");
        }
    }

    // Only a reference: the caller's function must live as long as the parser, which Shader::Parse
    // ensures by finishing within one expression.
    const Shader::Includes& _includes;
    int _line = 0;
    Asset<Shader> _shader;
    std::string* _code = nullptr;  // the stage that lines go to
};

}  // namespace

Asset<Shader> Shader::Find(const std::string& name) {
    return AssetTable::Current().Load<Shader>("shaders/" + name + ".shader");
}

Asset<Shader> Shader::Parse(std::string name, std::string_view text, const Includes& includes) {
    return ShaderParser(std::move(name), includes).Parse(text);
}

}  // namespace Tavro::Engine
