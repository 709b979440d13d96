/*
 * Describes the letters that can be sent to players and turns one into the map that the game
 * reads. The letters are read from the world file on first use and then kept by name. ToContent
 * picks the type from what the letter carries, then adds its key, its texts in the player's
 * language and, if there is one, its picture.
 */
using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>A letter of content/world/letters.yaml, which tells what the fields mean.</summary>
public sealed class Letter
{
    /// <summary>Stands in an address for the language of the player.</summary>
    public const string LanguageMark = "{language}";

    /// <summary>By name.</summary>
    public static IReadOnlyDictionary<string, Letter> All => field ??= WorldFile.Read<Dictionary<string, Letter>>();

    public int? Level { get; set; }
    [Positive] public int Days { get; set; } = 14;
    /// <summary>
    /// ToContent looks up title and text directly by language, so both need an entry for each
    /// language that is passed to it; a missing one throws.
    /// </summary>
    public Dictionary<string, string> Title { get; set; } = [];
    public Dictionary<string, string> Text { get; set; } = [];
    [Refers(To.ServedPicture)] public string? Picture { get; set; }
    public bool AdultsOnly { get; set; }
    public Gift? Gift { get; set; }
    [Refers(To.Reward)] public string? Reward { get; set; }
    [Refers(To.Page)] public string? Page { get; set; }
    public Place? Opens { get; set; }

    public bool GivesSomething => Gift != null || Reward != null;

    public enum Place
    {
        /// <summary>
        /// These numbers are sent as the letter's type, so they must not be renumbered.
        /// </summary>
        Store = 82,
        SpecialOffer = 83,
    }

    /// <summary>The letter as the game reads it. The numbers of the types are the game's.</summary>
    public GameServerMap ToContent(Mail mail, string language)
    {
        // The first fitting case wins, so a letter with a gift and a page is sent as a gift only.
        // Runes come before the other resources because they have a type of their own.
        GameServerMap content = this switch
        {
            { Gift: { Resource: ResourceType.Rune } runes } => new() { ["type"] = 52, ["param"] = runes.Amount.ToString(CultureInfo.InvariantCulture) },
            { Gift: { Resource: { } resource } gift } => new() { ["type"] = 84, ["resource"] = (int)resource, ["amount"] = gift.Amount },
            { Gift: { Dragon: { } dragon } gift } => new() { ["type"] = 85, ["dragon_id"] = dragon, ["amount"] = gift.Amount },
            { Gift: { Trust: { } dragon } gift } => new() { ["type"] = 86, ["dragon_id"] = dragon, ["amount"] = gift.Amount },
            { Reward: { } reward } => new() { ["type"] = 81, ["res_id"] = reward },
            { Page: { } page } => new() { ["type"] = 51, ["param"] = page.Replace(LanguageMark, language, StringComparison.Ordinal) },
            { Opens: { } place } => new() { ["type"] = (int)place },
            _ => new() { ["type"] = 50 },
        };
        (content["mailid"], content["cop"]) = (mail.Key, AdultsOnly);
        (content["title"], content["message"]) = (Title[language], Text[language]);
        if (Picture != null)
        {
            content["img"] = Picture;
        }

        return content;
    }
}
