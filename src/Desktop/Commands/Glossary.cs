using System.Text.RegularExpressions;

namespace Kelvar.Desktop.Commands;

/// <summary>Finds texts that speak of one thing in English and of another in German: another value, colour, number or day.</summary>
internal static class Glossary
{
    /// <summary>Things of one kind stand together, each as its words begin in both languages. Whole words end with a "\b".</summary>
    private static readonly (string English, string German)[][] Kinds =
    [
        [("attack", "angr"), ("defence", "verteidig"), ("spirit", "schwung"), ("critical", "volltreffer"), ("accura", "treffsicher")],
        [("coin", "münz"), ("rune", "rune"), ("eggs?\\b", "ei(er)?n?\\b"), ("fish", "fisch"), ("medal", "medaille"), ("energy", "energie")],
        [("all(y|ies)\\b", "verbündet"), ("enem", "gegner")],
        [("blue\\b", "blau"), ("green\\b", "grün"), ("red\\b", "rote?[mnrs]?\\b"), ("purple\\b", "lila"), ("yellow\\b", "gelb")],
        [("common", "gewöhnlich"), ("rare\\b", "selten"), ("epic", "episch"), ("legendary", "legendär")],
        [("wood(en)?\\b", "holz"), ("bronze", "bronze"), ("silver", "silber"), ("gold", "gold"), ("crystal", "kristall"), ("royal", "könig")],
        [("minute", "minute"), ("hour", "stunde"), ("days?\\b", "tage?n?\\b"), ("week", "woche")],
        [("monday", "montag"), ("tuesday", "dienstag"), ("wednesday", "mittwoch"), ("thursday", "donnerstag"), ("friday", "freitag"), ("saturday", "samstag"), ("sunday", "sonntag")],
        [("raise", "erhöh"), ("lower", "senk")],
        [
            ("two\\b", "zwei(mal)?\\b"), ("three\\b", "drei(mal)?\\b"), ("four\\b", "vier(mal)?\\b"), ("five\\b", "fünf(mal)?\\b"),
            ("six\\b", "sechs(mal)?\\b"), ("seven\\b", "sieben(mal)?\\b"), ("eight\\b", "acht(mal)?\\b"), ("nine\\b", "neun(mal)?\\b"),
            ("ten\\b", "zehn(mal)?\\b"), ("eleven\\b", "elf(mal)?\\b"), ("twelve\\b", "zwölf(mal)?\\b"),
        ],
    ];

    private static readonly (Regex English, Regex German)[][] Found =
        [.. Kinds.Select(static kind => Array.ConvertAll(kind, static word => (Begin(word.English), Begin(word.German))))];

    /// <summary>What only the English text names, and what only the German one does, when these are of one kind.</summary>
    public static (string English, string German)? FindContradiction(string english, string german)
    {
        foreach (var kind in Found)
        {
            var (onlyEnglish, onlyGerman) = ("", "");
            foreach (var (inEnglish, inGerman) in kind)
            {
                var (first, second) = (inEnglish.Match(english), inGerman.Match(german));
                onlyEnglish = first.Success && !second.Success ? first.Value : onlyEnglish;
                onlyGerman = second.Success && !first.Success ? second.Value : onlyGerman;
            }

            if (onlyEnglish.Length > 0 && onlyGerman.Length > 0)
            {
                return (onlyEnglish, onlyGerman);
            }
        }

        return null;
    }

    private static Regex Begin(string word) => new($@"\b{word}\w*", RegexOptions.IgnoreCase);
}
