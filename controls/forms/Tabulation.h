#pragma once

class QWidget;

// Tab goes through the controls of `partie` as its layouts place them, a grid row by row, whatever the order in which they were made.
void Ordonner_Tabulation(QWidget* partie);
