#pragma once

// The unit of every page and of the week grid.
namespace Twips
{
inline constexpr int par_pouce = 1440;
inline constexpr int par_pixel = 15;   // of a screen or a picture of 96 dots an inch
}
