#pragma once

// Counts the pictures that are decoded. For one source of a program only: it stands before the library's own
// function.

#include <dlfcn.h>
#include <png.h>

#include <atomic>
#include <thread>

namespace {

std::atomic<int> decoded;     // on whichever thread
int decodedWhileDrawing = 0;  // by the thread that draws
const std::thread::id drawingThread = std::this_thread::get_id();

}  // namespace

extern "C" void png_read_info(png_structrp png, png_inforp info) {
    static const auto read = reinterpret_cast<decltype(&png_read_info)>(dlsym(RTLD_NEXT, "png_read_info"));
    ++decoded;
    if (std::this_thread::get_id() == drawingThread)
        ++decodedWhileDrawing;
    read(png, info);
}
