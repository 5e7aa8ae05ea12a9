#pragma once
#include <string>

/// What a story says of the device, in words; it holds from then on. Throws ScriptError.
///     offline        country IN        has com.example.chat        print fails there is no printer        post takes 8
void DescribeDevice(const std::string& words);
