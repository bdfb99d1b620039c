// Writes to the teachers.

#include "program/Programme.h"
#include "tools/mail/frmMain.h"

int main(int argc, char** argv)
{
    return Executer<Ostrevy::frmMain>(argc, argv, {.icone = "courrier"});
}
