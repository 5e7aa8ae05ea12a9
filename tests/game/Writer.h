#pragma once
#include "ChildAtHome.h"
#include "game/modes/tracing/TracedDigit.h"
#include "game/savedata/UserDataManager.h"
#include "kit/draw/camera.h"

/// How far a hand strays that wobbles so many units to each side of its way.
inline Vec3 Aside(Vec3 way, float wobble, size_t point)
{
    return way.Length() > 0 ? Vec3{-way.y, way.x} * (wobble * std::sin(point / 18.0f) / way.Length()) : Vec3();
}

/// A child who writes, more or less along the line.
struct Writer : ChildAtHome {
    using ChildAtHome::ChildAtHome;

    void Choose(int number)
    {
        Do("tap box1");
        auto button = "btn" + std::to_string(number);
        REQUIRE(WaitsFor(button));
        world->Play(2);
        Do("tap " + button);
        REQUIRE(WaitsFor("NewRoot-0"));
    }
    Ref<TracedDigit> Digit(int place = 0)
    {
        auto digit = Root().FindNamed("NewRoot-" + std::to_string(place));
        return digit ? digit->Get<TracedDigit>() : Ref<TracedDigit>();
    }
    static size_t Dots(TracedDigit& digit)
    {
        auto& dots = digit.object->Find("Dots")->Children();
        return size_t(std::count_if(dots.begin(), dots.end(), [](auto& dot) { return dot->IsShown(); }));
    }
    void WaitForDots(TracedDigit& digit)
    {
        for (int i = 0; i < 100 && Dots(digit) != digit.Current().dots.size(); ++i) world->Play(0.2f);
        REQUIRE(Dots(digit) == digit.Current().dots.size());
        world->Play(0.3f);
    }
    static Vec3 Pixel(TracedDigit& digit, Vec3 place) { return Camera::ToScreen(digit.object->ToWorld() * place); }

    /// A part of the stroke, in fractions of its way, with a hand that wobbles so many units to each side.
    void Draw(TracedDigit& digit, float from = 0, float to = 1, float wobble = 0, int finger = 1, bool lifts = true)
    {
        auto way = digit.Current().path;
        way.push_back(digit.Current().end);
        size_t first = size_t(from * (way.size() - 1)), last = size_t(to * (way.size() - 1));
        Input::Press(finger, Pixel(digit, way[first])), world->Frame();
        for (size_t i = first; i < last; i += 5) {
            Vec3 on = way[std::min(i + 5, last)] - way[i];
            Input::Move(finger, Pixel(digit, way[std::min(i + 5, last)] + Aside(on, wobble, i))), world->Frame();
        }
        Input::Move(finger, Pixel(digit, way[last])), world->Frame();
        if (lifts) Input::Release(finger, Pixel(digit, way[last])), world->Frame();
    }
    void Write(TracedDigit& digit, float wobble = 0)
    {
        for (size_t stroke = 0; stroke < digit.layout.strokes.size(); ++stroke) {
            WaitForDots(digit);
            Draw(digit, 0, 1, wobble);
            CHECK_MESSAGE(Dots(digit) == 0, "stroke " << stroke + 1 << " is written");
        }
    }
    void WriteNumber(float wobble = 0)
    {
        REQUIRE(WaitsFor("NewRoot-0"));                       // a surprise may have come between two numbers
        for (int i = 0; Digit(i); ++i) Write(*Digit(i), wobble);
        REQUIRE(WaitsFor("NextButton"));
        world->Play(1);
    }
    std::string Number() const
    {
        return std::to_string(UserDataManager::GetElementsOfTracingMode().size()) + " records, the last "
            + UserDataManager::GetElementsOfTracingMode().back().attribute("Name").value();
    }
    void GoOn(const char* button = "NextButton")
    {
        Do(std::string("tap ") + button);
        world->Play(9);
        for (int i = 0; i < 60 && !Digit(); ++i) world->Play(0.5f);
    }
    bool IsHome()
    {
        WaitsFor("MainScreenParent/Strip", 10);
        world->Play(4);
        return StackManager::Instance->GetPeekScreenName() == "MainScreen" && !StackManager::Instance->CanvasUI().Find("GamePlay") &&
               !StackManager::Instance->CanvasUI().Find("LetterSelection") && !StackManager::Instance->CanvasUI().Find("GameplayClose");
    }
};
