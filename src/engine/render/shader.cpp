#include "engine/render/shader.h"

#include <sstream>
#include <stdexcept>

namespace Tavro::Engine {

namespace {

class ShaderParser {
public:
    ShaderParser(std::string name, std::string_view text) : _text(std::string(text)) {
        _shader = std::make_shared<Shader>();
        _shader->Name = std::move(name);
    }

    Asset<Shader> Parse() {
        std::string line;
        while (std::getline(_text, line)) {
            ++_line;
            std::istringstream words(line);
            std::string word;
            words >> word >> std::ws;
            const bool isStage = (word == "vertex" || word == "fragment") && words.eof();
            if (word == "pass") {
                _code = nullptr;
                _shader->Passes.emplace_back();
                words >> _shader->Passes.back().Name;
            } else if (isStage && !_shader->Passes.empty()) {
                auto& pass = _shader->Passes.back();
                _code = word == "vertex" ? &pass.Vertex : &pass.Fragment;
                *_code = "#line " + std::to_string(_line + 1) + "\n";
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
        for (const auto& pass : _shader->Passes) {
            if (pass.Vertex.empty() || pass.Fragment.empty()) Fail("pass \"" + pass.Name + "\" lacks a stage");
        }
        if (_shader->Passes.empty()) Fail("a shader needs a pass");
        return _shader;
    }

private:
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
        } else {
            std::string name;
            words >> name;
            Declare(word, name);
            ReadDefault(word, name, words);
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
        int number = 0;
        if (!(std::istringstream(queue) >> number)) Fail("no queue is called \"" + queue + "\"");
        return number;
    }

    void Declare(const std::string& kind, const std::string& name) {
        const char* type = kind == "float"                        ? "float"
                           : kind == "int"                        ? "int"
                           : kind == "colour" || kind == "vector" ? "vec4"
                           : kind == "matrix"                     ? "mat4"
                           : kind == "texture"                    ? "sampler2D"
                                                                  : nullptr;
        if (!type) Fail("\"" + kind + "\" is no kind of value");
        if (name.empty()) Fail("the value needs a name");
        _shader->Uniforms += std::string("uniform ") + type + " " + name + ";\n";
        if (kind == "texture") _shader->Uniforms += "uniform vec4 " + name + "Tiling;\n";
    }

    void ReadDefault(const std::string& kind, const std::string& name, std::istringstream& words) {
        auto& defaults = _shader->Defaults;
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
            pass.DepthWrite = value != "Off";
            if (value != "On" && value != "Off") pass.DepthWriteValue = value;
        } else {
            Fail("\"" + word + "\" is no state of a pass");
        }
    }

    std::istringstream _text;
    int _line = 0;
    Asset<Shader> _shader;
    std::string* _code = nullptr;  // the stage that lines go to
};

}  // namespace

Asset<Shader> Shader::Find(const std::string& name) {
    return AssetTable::Current().Load<Shader>("shaders/" + name + ".shader");
}

Asset<Shader> Shader::Parse(std::string name, std::string_view text) {
    return ShaderParser(std::move(name), text).Parse();
}

}  // namespace Tavro::Engine
