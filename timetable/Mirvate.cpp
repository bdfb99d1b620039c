// The main program of the suite.

#include "program/Programme.h"
#include "timetable/main/MainFrm.h"

int main(int argc, char** argv)
{
    return Executer<MainFrm>(argc, argv, MainFrm::demarrage);
}
