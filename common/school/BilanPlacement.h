#pragma once

#include <QStringList>

// What an assignment has done, and what still lacks a place, a teacher or a room.
struct BilanPlacement
{
    int faits = 0;
    QStringList restent;          // "Lundi 2 : Chimie"
    QStringList remarques = {};   // on what was done
};
