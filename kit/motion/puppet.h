#pragma once
#include "kit/motion/clips.h"
#include "kit/scene/values.h"

/// A place in a figure's own units, y down: x' = a x + c y + e, y' = b x + d y + f.
struct Matrix {
    float a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;
    Matrix operator*(const Matrix& o) const { return {a * o.a + c * o.b, b * o.a + d * o.b, a * o.c + c * o.d, b * o.c + d * o.d, a * o.e + c * o.f + e, b * o.e + d * o.f + f}; }
    Vec3 operator*(Vec3 p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
};

/// The parts of a figure and how they hang together. Read once.
struct Rig {
    struct Part { std::string name; int base, slot = -1, parent; Vec3 pivot; float z, turn; bool shown, drawn, isProp; std::string variant; float side; };
    std::vector<Part> parts;                        // parents may come after their children
    static const Rig& Of(const std::string& figure);
    int Find(const std::string& name) const;
};

/// A figure that moves: its numbers become a place for each part. What hangs loose follows late, on springs.
class Puppet {
public:
    explicit Puppet(const std::string& figure);

    /// The next moment, so many seconds after the last one.
    void Pose(Numbers numbers, Dress dress, const std::map<int, int>& holds, bool flip, float seconds);

    struct Shown { int part; Matrix matrix; float z; };
    const std::vector<Shown>& Parts() const { return shown; }       // in drawing order
    const Rig& GetRig() const { return *rig; }
    const std::string& Figure() const { return figure; }
    /// Where a part is, also one that does not show.
    Matrix PlaceOf(const std::string& part) const;
    Vec3 Root() const { return {root.x, root.y}; }

    /// Adds to what the motion does with a part, until taken back with 0.
    struct Lead { float angle = 0, x = 0, y = 0; };
    std::map<int, Lead> leads;

private:
    struct Joint { float a = 0, x = 0, y = 0, sx = 1, sy = 1; bool onRoot = false; };
    void Solve(const Numbers& n, Dress& dress);
    Joint& At(int base) { return joints[size_t(base)]; }
    void Place();
    const Matrix& MatrixOf(int part);
    void FollowThrough(float seconds);
    void Hold(const std::map<int, int>& holds);

    std::string figure;
    const Rig* rig;
    std::vector<Joint> joints;                      // by base word
    std::vector<Matrix> matrices;
    std::vector<char> placed;
    std::vector<Shown> shown;
    Joint root;
    float turn = 0;
    struct Chase { float value = 0, speed = 0; };
    std::map<int, std::array<Chase, 3>> chases;
};
