#pragma once
#include "kit/draw/pixels.h"
#include "kit/scene/values.h"
#include <functional>
#include <vector>

/// A picture on the graphics card. It is loaded when first drawn, anew for a screen of another size, and goes with its last holder.
class Texture {
public:
    using Loader = std::function<std::optional<Pixels>()>;

    explicit Texture(Loader loader) : loader(std::move(loader)) {}
    /// Keeps the pixels: they can be read and changed.
    explicit Texture(Pixels pixels);
    /// One number a pixel, in half precision, for shaders that want no colour: the fields of letters.
    static std::shared_ptr<Texture> OfHalves(int width, int height);
    /// Takes over one that the card has already.
    static std::shared_ptr<Texture> OnCard(unsigned name, int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;

    /// Its pixels; those of a packaged one are loaded anew. Empty when there are none.
    Pixels Read() const;
    /// Changes the kept pixels from this corner on. They reach the card together, with the next frame.
    void Write(const Pixels& part, int x, int y);
    /// These come where there was nothing yet, so that all that has been drawn of it stays as it is.
    void AddHalves(const std::uint16_t* part, int width, int height, int x, int y);
    void Grow(int toHeight);                        // makes room for more of them

    int Width() const { return width; }
    int Height() const { return height; }
    bool shrinks = false;                           // often drawn much smaller: it keeps smaller copies, so that fine edges stay whole
    long State() const { return state; }            // another number after each change, and for each texture

    /// What a part of it holds, as far as that is known: of packaged ones once they were drawn.
    enum class Ink : std::uint8_t { Mixed, Clear, Solid };
    Ink InkWithin(float left, float bottom, float right, float top) const;

    // For the window alone:
    void Bind();
    void See() { seen = sights; }                   // it is part of the picture that is made up now
    static void NextSight() { ++sights; }
    /// Packaged ones that the picture doesn't show leave the card, the longest unseen first, until so many pixels are left there. How many went.
    static int DropUnseen(size_t enough = 0);

private:
    void Drop();
    void Upload();
    void Send(int from, int to);
    void FindInk(const Pixels& pixels);

    Loader loader;
    Pixels pixels;
    std::vector<std::uint16_t> halves;
    int width = 0, height = 0;
    int dirtyFrom = 0, dirtyTo = 0;                 // rows that the card does not have yet
    std::vector<Ink> ink;                           // of each block of 16 x 16 pixels
    unsigned name = 0;
    int generation = 0;                             // of the window that knows it
    bool isForLarge = false;                        // screens
    static inline long states = 0;
    long seen = 0;
    static inline long sights = 1;
    static inline std::vector<Texture*> loaded;     // packaged ones that the card has
    long state = ++states;
};

/// A picture made while the game runs, as many units large as it has pixels. They can still be changed in its texture.
Sprite MakeSprite(const std::string& name, Pixels pixels);
Sprite MakeSprite(const std::string& name, std::shared_ptr<Texture> texture);

/// There is no graphics card: Mesa draws in software, and twice as fast when its ways are minded.
bool IsSoftware();
/// How pixels are kept: GL_RGBA, or GL_BGRA_EXT, the only one for which the software has a fast way.
unsigned ColorOrder();
