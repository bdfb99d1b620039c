#pragma once

#include <QTest>

#include <functional>
#include <memory>

// The test files of a folder and kind are linked into one program, which runs the one that it is called by: build/bin/test_base.
bool Inscrire_Essai(const char* fichier, std::function<std::unique_ptr<QObject>()> faire);

// The last line of a test file, before its moc.
// A text that went through Traduit without words in data/langue/mots fails the run, whichever table or variable it came from.
#define ESSAI(Classe) static const bool inscrit_##Classe = Inscrire_Essai(__FILE__, [] { return std::make_unique<Classe>(); });
