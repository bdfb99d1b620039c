#pragma once

#include <mutex>

struct sqlite3;

// One transaction for all reads of an act: across a network each that stands alone costs six requests. While it lasts nobody else can
// write, so nothing that it reads is stale. It ends when the program is back in its event loop, writes, or after a moment.
namespace LectureGroupee
{
// Held while a connection works: the moment ends in another thread.
class Seul
{
public:
    Seul();

private:
    std::lock_guard<std::recursive_mutex> garde;
};

void Entrer(sqlite3* base);   // before a read; does nothing in a transaction
void Finir();                 // in all files of this program
void Finir_Autres(sqlite3* base);
void Quitter(sqlite3* base);   // before it is closed
}
