#include "skin/SKin.h"

SKin::SKin(QWidget* fenetre) : QObject(fenetre), fenetre(fenetre)
{
    setObjectName("SKin1");
}

SKin::~SKin() = default;

void SKin::W_Demmarrer()
{
    fenetre->update();
}

void SKin::Terminer() {}

void SKin::Load_File(const QString&) {}
