/*
 * Puts text layout to the test in three blocks: long sentences that wrap within a row, button
 * labels that must fit a fixed width, and player names with letters from many scripts. Each block
 * lays its samples out in a grid worked out from the index.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Texts of all the game's languages, wrapped and shrunk, and letters that the game's own fonts lack.</summary>
internal sealed class LanguagesPage : GalleryPage
{
    /// <summary>
    /// The French line has no-break spaces beside its punctuation, and the long German word has
    /// soft hyphens, at which it may be broken.
    /// </summary>
    private static readonly string[] Texts =
    [
        "The dragons are hungry! Feed them before the next battle begins.",
        "Les dragons ont faim\u202F! Nourrissez-les à l’œil avant «\u00A0la\u00A0» bataille, bête à cornes.",
        "I draghi hanno fame! Nutrili prima che inizi la battaglia: è già così tardi, perché aspetti?",
        "Die Drachen haben Hunger! Drachen\u00ADfütterungs\u00ADzeremonien\u00ADmeister, größer als „Übermut“, bitte melden.",
        "¡Los dragones tienen hambre! ¿Quién les dará pescado mañana? El ñandú no.",
        "Os dragões estão com fome! Alimente-os antes da próxima batalha, não é? Ação, maçã, avô.",
    ];

    public override string Name => "languages";

    public override string Title => "Languages";

    public override void Build(Sheet sheet)
    {
        sheet.Card("Wrapped", 32, 200, 1088, 960);
        for (var i = 0; i < Texts.Length; i++)
        {
            var (x, y) = (300 + (540 * (i % 2)), 430 + (285 * (i / 2)));
            sheet.Picture("ui/row", x, y, 500, 262);
            var label = sheet.Label(Texts[i], "text", x, y, 452, 240);
            (label.Wrap, label.SmallestSize) = (true, 24);
        }

        sheet.Card("Shrunk to fit", 32, 1190, 1088, 330);
        string[] buttons = ["Improve", "Améliorer", "Migliora", "Verbessern", "Mejorar", "Aprimoramento"];
        for (var i = 0; i < buttons.Length; i++)
        {
            var (x, y) = (220 + (356 * (i % 3)), 1340 + (120 * (i / 3)));
            sheet.Picture("ui/button_green", x, y, 260, 100);
            sheet.Label(buttons[i], "button", x, y - 6, 210, 70).SmallestSize = 28;
        }

        sheet.Card("Names of other players", 32, 1550, 1088, 400);
        // Plain is set for these, since a player's name may hold what looks like markup: the first
        // has a tag for bold and one for a sprite. Others mix Cyrillic with Greek, run from right
        // to left or end in an emoji.
        string[] names = ["<b>Zoë</b> & <sprite=1>", "Дракон Ωmega", "Łukasz Žižka", "عربي سلام", "龍の子 드래곤", "Ember 🐉"];
        for (var i = 0; i < names.Length; i++)
        {
            sheet.Label(names[i], "text", 300 + (540 * (i % 2)), 1680 + (80 * (i / 2))).Plain = true;
        }
    }
}
