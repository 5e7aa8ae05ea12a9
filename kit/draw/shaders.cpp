#include "kit/draw/shaders.h"
#include "kit/draw/texture.h"
#include "kit/log.h"
#include <GLES3/gl3.h>
#include <set>

namespace {

constexpr const char* corners = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 textureAt;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec3 more;
uniform vec2 screen;
out vec4 spot, tone;
out vec3 extra;
void main()
{
    gl_Position = vec4(place / screen * 2. - 1., 0, 1);
    spot = vec4(textureAt, 0, 0), tone = tint, extra = more;
}
)";

constexpr const char* beforePixel = R"(
precision highp float;
precision highp sampler2D;
in vec4 spot, tone;
in vec3 extra;
#define at spot.xy
#ifdef PLAIN
#define color vec4(1)
#else
#define color tone
#endif
#ifdef BARE
#define ink vec4(1)
#else
#define ink texture(picture, at)
#endif
uniform sampler2D picture;
uniform float phase;
out vec4 result;

// x, y: where in the mask a pixel lies, from 0 to 1: its place and 1, times these.
// part: the mask's lower left corner in the texture, and its size.
float Through(sampler2D mask, vec3 x, vec3 y, vec4 part)
{
    vec3 here = vec3(gl_FragCoord.xy, 1);
    vec2 place = vec2(dot(x, here), dot(y, here));
    vec2 inside = clamp(.5 - (abs(place - .5) - .5) / fwidth(place), 0., 1.);
    return texture(mask, part.xy + clamp(place, 0., 1.) * part.zw).a * inside.x * inside.y;
}
)";

/// What each shader does with a pixel. Colours are multiplied by their alpha.
const std::map<std::string, const char*> pixels = {
    {"", "void main() { result = ink * color * Masked(); }"},

    // Letters as fields: how far a pixel lies inside, from -1 to 1. Their places are in pixels, since the texture grows.
    // Extra, in pixels of the screen: how far 1 is, how much the letter grows, how softly it ends.
    {"text", R"(
void main()
{
    float d = texture(picture, at / vec2(textureSize(picture, 0))).r * extra.x + extra.y;
    result = color * clamp(d / (1. + extra.z) + .5, 0., 1.) * Masked();
})"},

    // The picture's shape in one colour.
    {"one_color", "void main() { result = color * ink.a * Masked(); }"},

    // As if it were printed without colours, and paler.
    {"grey", "void main() { vec4 c = ink; result = vec4(mix(vec3(dot(c.rgb, vec3(.3, .59, .11))), vec3(c.a), .4), c.a) * color * Masked(); }"},

    // Light that is added to what lies below.
    {"glow", "void main() { result = vec4((ink * color).rgb * Masked(), 0); }"},

    // Light turned to dark.
    {"inverted", "void main() { vec4 c = ink; result = vec4(c.a - c.rgb, c.a) * color * Masked(); }"},

    // Filled up to a level, 0 to 1, with waves on it: their height in fractions of the picture, and how many of them.
    {"wave", R"(
uniform float level, height, waves;
void main()
{
    float surface = level + height * sin(extra.x * waves * 6.2832 + phase) * smoothstep(0., .02, level) * smoothstep(1.02, 1., level);
    result = ink * color * smoothstep(0., fwidth(extra.y), surface - extra.y) * Masked();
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
std::map<std::tuple<const char*, int, size_t>, Program> programs; // a shader, in one of its forms, with so many masks

/// Declares the masks, and how much of a pixel they let through.
std::string MaskedBy(size_t masks, bool isUsual)
{
    // The software's fast way mixes up the colours of all shaders but the usual one, and does not take those that ask for this 1.
    std::string all = !isUsual && IsSoftware() ? "gl_FragCoord.w" : "1.", count = std::to_string(masks);
    for (size_t i = 0; i < masks; ++i) {
        auto at = "[" + std::to_string(i) + "]";
        all += " * Through(mask" + at + ", maskX" + at + ", maskY" + at + ", maskPart" + at + ")";
    }
    auto declared = "uniform sampler2D mask[" + count + "];\nuniform vec3 maskX[" + count + "], maskY[" + count
        + "];\nuniform vec4 maskPart[" + count + "];\n";
    return (masks ? declared : "") + "#define Masked() (" + all + ")\n";
}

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

Program Make(const char* pixel, int form, size_t masks)
{
    Program program{glCreateProgram(), {}};
    std::string text = "#version 300 es\n";
    if (form & Shaders::Plain) text += "#define PLAIN\n";
    if (form & Shaders::Bare) text += "#define BARE\n";
    text += beforePixel + MaskedBy(masks, pixel == pixels.at("")) + pixel;
    auto vertex = Compile(GL_VERTEX_SHADER, corners), fragment = Compile(GL_FRAGMENT_SHADER, text);
    glAttachShader(program.name, vertex);
    glAttachShader(program.name, fragment);
    if (IsSoftware()) {                             // its fast way wants these whole: so they are not packed together
        const char* whole[] = {"spot", "tone"};
        glTransformFeedbackVaryings(program.name, 2, whole, GL_INTERLEAVED_ATTRIBS);
    }
    glLinkProgram(program.name);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    glUseProgram(program.name);
    glUniform1i(program.Find("picture"), 0);
    for (size_t i = 0; i < masks; ++i) glUniform1i(program.Find("mask[" + std::to_string(i) + "]"), int(Shaders::firstMask + i));
    return program;
}

}

void Shaders::Use(const Material& material, int form, std::span<const MaskPlace> masks, float width, float height)
{
    auto known = pixels.find(material.shader);
    if (known == pixels.end()) {
        static std::set<std::string> missing;
        if (missing.insert(material.shader).second) Log::Fail("there is no shader '" + material.shader + "'");
        known = pixels.begin();
    }
    auto [place, isNew] = programs.try_emplace({known->second, form, masks.size()});
    auto& program = place->second;
    if (isNew) program = Make(known->second, form, masks.size());
    glUseProgram(program.name);
    glUniform2f(program.Find("screen"), width, height);
    glUniform1f(program.Find("phase"), material.Phase());
    for (auto& [name, value] : material.numbers) glUniform1f(program.Find(name), value);
    for (auto& [name, c] : material.colors) glUniform4f(program.Find(name), c.r, c.g, c.b, c.a);
    for (size_t i = 0; i < masks.size(); ++i) {
        auto& [x, y, uv] = masks[i];
        auto at = "[" + std::to_string(i) + "]";
        glUniform3fv(program.Find("maskX" + at), 1, x);
        glUniform3fv(program.Find("maskY" + at), 1, y);
        glUniform4f(program.Find("maskPart" + at), uv.x, uv.y, uv.width, uv.height);
    }
}

void Shaders::Forget() { programs.clear(); }
