#pragma once

#include "convocation/rtf/Rtf.h"

#include <QBuffer>

namespace Exemples
{
inline QImage Image(const QColor& couleur = Qt::red)
{
    QImage image(8, 4, QImage::Format_RGB32);
    image.fill(couleur);
    return image;
}

inline QByteArray Chiffres_Image(const char* format, int sans_tete = 0)
{
    QBuffer octets;
    Image().save(&octets, format);
    return octets.data().mid(sans_tete).toHex();
}

// A school's own paper: a letterhead on the first page, a line on the others, and the page's number at the foot of each.
inline QByteArray Rtf_A_Entete()
{
    return R"({\rtf1\ansi\paperw12240\paperh15840\margl1134\sectd\titlepg
{\headerf\trowd\cellx3000\cellx9000\pard\intbl{\pict\pngblip\picwgoal1800\pichgoal1800 )"
        + Chiffres_Image("png") + R"(}\cell\qc Acad\'e9mie\par [ETABLISSEMENT]\cell\row}
{\header\pard\qr Suite pour [Enseignant]\par}
{\footerf\pard\qc Feuille \chpgn /{\field{\*\fldinst NUMPAGES}{\fldrslt 9}}\par}
{\footer\pard\qc Feuille {\field{\*\fldinst { PAGE \\* ARABIC}}{\fldrslt 9}}/{\field{\*\fldinst NUMPAGES}{\fldrslt 9}}\par}
\trowd\cellx9000\pard\intbl Cher [Enseignant]\cell\row\pard\intbl [S\'e9ance]\cell\row\pard Fin\par})";
}

// A bit of everything, as word processors write it.
inline QByteArray Rtf_Varie()
{
    return R"({\rtf1\ansi\ansicpg1252\deff0{\fonttbl{\f0\fswiss\fcharset0 Arial;}{\f1\fcharset178 Simplified Arabic;}{\f2\fcharset2 Wingdings;}}
{\colortbl;\red0\green60\blue115;\red232\green236\blue242;}{\stylesheet{\s1 Titre;}}{\info secret}
\pard\qc\sb120\sa60\fs32\b\cf1 \'c9t\'e9 \{5 \'80\}\b0\i\ul  fin\par
\pard\plain\rtlpar\qr\ri300{\rtlch\af1\afs28\ab \'e3\'d1\'cd\'c8\'c7}{ [Date]}\par
\pard\plain\par
\trowd\trgaph70\trleft0\trhdr\trrh500\clvmgf\clbrdrt\brdrs\brdrw30\brdrcf1\clcbpat2\cellx2000\clvertalc\cellx6000
\pard\intbl haut\cell large\par deux\cell\row
\trowd\trgaph70\clvmrg\cellx2000\cellx4000\cellx6000\pard\intbl\cell a{\f2  r}\cell b\cell\row
\pard\par
\trowd\rtlrow\trgaph70\trleft200\clbrdrl\brdrs\brdrw15\cellx1500\cellx5000\pard\intbl un\cell deux\cell\row
\pard\page\li720\fi-360\sl360\slmult1\tqr\tx5000 x\tab y\line z{\super 2}{\pict\pngblip\picwgoal1200\pichgoal600 )"
        + Chiffres_Image("png") + "}\\par}";
}
}
