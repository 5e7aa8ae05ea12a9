#pragma once
#include "kit/motion/clips.h"
#include "kit/scene/values.h"
#include <array>

/// Where a part stands, in the figure's own units with y down: x' = a x + c y + e, y' = b x + d y + f.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
    Matrix operator*(const Matrix& o) const
    {
        return {a * o.a + c * o.b, b * o.a + d * o.b, a * o.c + c * o.d, b * o.c + d * o.d, a * o.e + c * o.f + e, b * o.e + d * o.f + f};
    }
    Vec3 operator*(Vec3 p) const { return {float(a * p.x + c * p.y + e), float(b * p.x + d * p.y + f)}; }
};

/// The parts of a figure, with the things that any figure can take on, and how they hang together.
struct Rig {
    struct Part {
        std::string name;                           // "eyeL_happy": a variant, which moves like its base "eyeL"
        int base, slot = -1;
        int parent;                                 // another part, or one of these:
        static constexpr int root = -1, ground = -2;
        Vec3 pivot;
        double z, turn;                             // drawing order; how far it slides when the head turns
        bool shown, drawn, isProp;                  // shown unless its slot says something else; joints have no picture
        double side;                                // of mirrored parts: + is always away from the body
    };
    std::vector<Part> parts;
    std::vector<int> parentsFirst;

    /// Read once. One without parts when there is no such figure; the log tells it.
    static const Rig& Of(const std::string& figure);
    int Find(const std::string& name) const;        // -1 when it has no such part
};

/// A figure that moves: its numbers become a place for each part. What hangs loose follows late, on springs.
class Puppet {
public:
    explicit Puppet(const std::string& figure) : figure(figure), rig(&Rig::Of(figure)) {}

    /// The next moment, so many seconds after the last one. Facing -1 he is mirrored; between 1 and -1 he turns round.
    void Pose(Numbers numbers, Dress dress, const std::map<int, int>& holds, double facing, double seconds);

    struct Shown { int part; double z; };
    const std::vector<Shown>& Parts() const { return shown; }       // in drawing order
    const Rig& GetRig() const { return *rig; }
    const std::string& Figure() const { return figure; }
    /// Where a part is, also one that does not show.
    const Matrix& PlaceOf(int part) const { return matrices[size_t(part)]; }
    Vec3 Root() const { return {float(root.x), float(root.y)}; }

    /// By the part's base: what code adds to its motion.
    struct Lead { double angle = 0, x = 0, y = 0; };
    std::map<int, Lead> leads;

private:
    struct Joint { double a = 0, x = 0, y = 0, sx = 1, sy = 1; bool onRoot = false; };
    void Solve(const Numbers& n, Dress& dress);
    void Reach(const Numbers& n, bool isLeft, bool isSole);
    void PlaceParts();
    void FollowThrough(double seconds);
    void Hold(const std::map<int, int>& holds);
    void Choose(const Dress& dress);
    Joint& At(int base) { return joints[size_t(base)]; }
    const Matrix& MatrixOf(int parent) const;

    std::string figure;
    const Rig* rig;
    std::vector<Joint> joints;                      // by base
    Joint root;
    Matrix rootMatrix;
    std::vector<Matrix> matrices;                   // by part
    std::vector<Shown> shown;
    double turn = 0;                                // of the head
    struct Chase { double value = 0, speed = 0; };
    std::map<int, std::array<Chase, 3>> chases;     // of what hangs loose: its parent's angle, and the place of its joint
};
