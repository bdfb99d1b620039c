// Edits the words, numbered texts and captions of the language file.

#include "program/Programme.h"
#include "tools/languages/FenetreLangues.h"

int main(int argc, char** argv)
{
    return Executer<Zodarevo::FenetreLangues>(argc, argv, {.base = Demarrage::Sans_Base, .icone = "modifier"});
}
