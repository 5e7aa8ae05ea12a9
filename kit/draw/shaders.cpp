#include "kit/draw/shaders.h"
#include "kit/log.h"
#include <GLES3/gl3.h>

namespace {

constexpr const char* corners = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 textureAt;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec3 more;
uniform vec2 screen;
out vec2 at;
out vec4 color;
out vec3 extra;
void main()
{
    gl_Position = vec4(place / screen * 2. - 1., 0, 1);
    at = textureAt, color = tint, extra = more;
}
)";

constexpr const char* beforePixel = R"(#version 300 es
precision highp float;
in vec2 at;
in vec4 color;
in vec3 extra;
uniform sampler2D picture, second, mask;
uniform vec3 maskU, maskV;
uniform bool masked;
out vec4 result;
float Masked()
{
    if (!masked) return 1.;
    vec3 here = vec3(gl_FragCoord.xy, 1);
    vec2 place = vec2(dot(maskU, here), dot(maskV, here));
    return texture(mask, place).a;
}
)";

/// What each shader does with a pixel. Colours are multiplied by their alpha.
const std::map<std::string, const char*> pixels = {
    {"", "void main() { result = texture(picture, at) * color * Masked(); }"},

    // A distance field of letters; extra: its range in pixels, how much it grows, how soft it ends.
    {"text", R"(
void main()
{
    float d = (texture(picture, at).r - 128. / 255.) * extra.x + extra.y;
    result = color * clamp(d / (1. + extra.z) + .5, 0., 1.) * Masked();
})"},

    // The picture's shape in one colour.
    {"one_color", "void main() { result = color * texture(picture, at).a * Masked(); }"},

    // Light turned to dark.
    {"inverted", "void main() { vec4 c = texture(picture, at); result = vec4(c.a - c.rgb, c.a) * color * Masked(); }"},

    // Filled up to a level, from 0 to 1, with waves on it; phase moves them.
    {"wave", R"(
uniform float level, phase, height, waves, bottom, top;
void main()
{
    float here = (at.y - bottom) / (top - bottom);
    float surface = level + height * sin(at.x * waves + phase) * step(.001, level) * step(level, .999);
    result = texture(picture, at) * color * smoothstep(surface + .01, surface, here) * Masked();
})"}};

struct Program {
    GLuint name = 0;
    std::map<std::string, GLint> places;
    GLint Find(const std::string& uniform)
    {
        auto [place, isNew] = places.try_emplace(uniform);
        if (isNew) place->second = glGetUniformLocation(name, uniform.c_str());
        return place->second;
    }
};
std::map<std::string, Program> programs;
Program* used = nullptr;

GLuint Compile(GLenum kind, const std::string& text)
{
    auto shader = glCreateShader(kind);
    auto* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good) return shader;
    char why[1000];
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    Log::Fail(std::string("a shader is broken: ") + why);
    return shader;
}

Program Make(const char* pixel)
{
    Program program{glCreateProgram(), {}};
    auto vertex = Compile(GL_VERTEX_SHADER, corners), fragment = Compile(GL_FRAGMENT_SHADER, std::string(beforePixel) + pixel);
    glAttachShader(program.name, vertex);
    glAttachShader(program.name, fragment);
    glLinkProgram(program.name);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    glUseProgram(program.name);
    glUniform1i(program.Find("picture"), 0);
    glUniform1i(program.Find("second"), 1);
    glUniform1i(program.Find("mask"), 2);
    return program;
}

}

void Shaders::Use(const Material& material, float width, float height)
{
    auto known = pixels.find(material.shader);
    if (known == pixels.end()) Log::Fail("there is no shader '" + material.shader + "'"), known = pixels.begin();
    auto [program, isNew] = programs.try_emplace(known->first);
    if (isNew) program->second = Make(known->second);
    used = &program->second;
    glUseProgram(used->name);
    glUniform2f(used->Find("screen"), width, height);
    for (auto& [name, value] : material.numbers) glUniform1f(used->Find(name), value);
    for (auto& [name, c] : material.colors) glUniform4f(used->Find(name), c.r, c.g, c.b, c.a);
}

void Shaders::CutTo(const float (*pixelToMask)[3])
{
    glUniform1i(used->Find("masked"), pixelToMask != nullptr);
    if (!pixelToMask) return;
    glUniform3fv(used->Find("maskU"), 1, pixelToMask[0]);
    glUniform3fv(used->Find("maskV"), 1, pixelToMask[1]);
}

void Shaders::Forget() { programs.clear(); }
