/*
 * Turns what a caller knows, such as a damage type, a region id, a league name or whose line it
 * is, into a swatch. In each nested class GetPalette hands one fixed palette name to Find, and the
 * methods that return a swatch pass a name to Pick on that palette. The name is a constant, is
 * chosen by a switch or a flag, or is put together from an argument. Nothing is kept here between
 * calls, so the palette is asked for again with every swatch.
 */
using Kelvar.Battle;

namespace Kelvar;

/// <content>Colours of battles and of those who have fought them.</content>
public static partial class Swatches
{
    public static class Battle
    {
        public const string NormalDamage = "NormalDamage";
        public const string WeakDamage = "WeakDamage";
        public const string StrongDamage = "StrongDamage";
        public const string CriticalDamage = "CriticalDamage";
        public const string HealDamage = "HealDamage";
        public const string EnduranceDamage = "EnduranceDamage";
        public const string MissDamage = "MissDamage";

        public static Palette GetPalette() => Find("Battle");

        /// <summary>
        /// Two types get a name that theirs doesn't suggest: Invalid is coloured as healing and
        /// Shield as endurance. Missed and DragonMissing share MissDamage. A type without an arm of
        /// its own falls back to NormalDamage, so a newly added one looks like an ordinary hit
        /// until it gets its arm.
        /// </summary>
        public static PaletteSwatch GetDamageColor(DamageType damageType) => GetPalette().Pick(damageType switch
        {
            DamageType.Invalid => HealDamage,
            DamageType.Weak => WeakDamage,
            DamageType.Strong => StrongDamage,
            DamageType.Critical => CriticalDamage,
            DamageType.Missed or DamageType.DragonMissing => MissDamage,
            DamageType.Shield => EnduranceDamage,
            _ => NormalDamage,
        });
    }

    public static class BattleInfoView
    {
        public static Palette GetPalette() => Find("BattleInfoView");

        /// <summary>
        /// The region id goes into the name unchanged, case included: "north" asks for
        /// "MainBackground_north".
        /// </summary>
        public static PaletteSwatch GetMainBackground(string regionId) => GetPalette().Pick($"MainBackground_{regionId}");

        public static PaletteSwatch GetPanelBackground(string regionId) => GetPalette().Pick($"PanelBackground_{regionId}");

        /// <summary>
        /// The lower-case "glow" comes before the region id, so "north" gives
        /// "PanelBackground_glow_north".
        /// </summary>
        public static PaletteSwatch GetPanelBackgroundGlow(string regionId) => GetPalette().Pick($"PanelBackground_glow_{regionId}");

        public static PaletteSwatch GetOrnaments(string regionId) => GetPalette().Pick($"Ornaments_{regionId}");

        public static PaletteSwatch GetRosterBackground(bool pvp) => GetPalette().Pick(pvp ? "RosterBG_PVP_Player" : "RosterBG");

        public static PaletteSwatch GetRosterSidesBackground(bool pvp) => GetPalette().Pick(pvp ? "RosterSides_PVP_Player" : "RosterSides");
    }

    public static class Arena
    {
        public static Palette GetPalette() => Find("Arena");

        public static PaletteSwatch GetBackgroundVictory() => GetPalette().Pick("Background_Victory");

        public static PaletteSwatch GetBackgroundDefeat() => GetPalette().Pick("Background_Defeat");

        public static PaletteSwatch GetShadowVictory() => GetPalette().Pick("Shadow_Victory");

        public static PaletteSwatch GetShadowDefeat() => GetPalette().Pick("Shadow_Defeat");

        public static PaletteSwatch GetHighlightVictory() => GetPalette().Pick("Highlight_Victory");

        public static PaletteSwatch GetHighlightDefeat() => GetPalette().Pick("Highlight_Defeat");

        public static PaletteSwatch GetTextVictory() => GetPalette().Pick("Text_Victory");

        public static PaletteSwatch GetTextDefeat() => GetPalette().Pick("Text_Defeat");

        /// <summary>
        /// Here the argument leads the name: "Gold" gives "Gold_League", and the two star names
        /// below extend that same beginning.
        /// </summary>
        public static PaletteSwatch GetLeagueColor(string leagueName) => GetPalette().Pick($"{leagueName}_League");

        public static PaletteSwatch GetStarLensAndExplodeColor(string leagueName) =>
            GetPalette().Pick($"{leagueName}_League_Star_Lens_Explode");

        public static PaletteSwatch GetStarGlowColor(string leagueName) => GetPalette().Pick($"{leagueName}_League_Star_Glow");
    }

    /// <summary>The player's own line stands out.</summary>
    public static class AlphaLeaderboardLine
    {
        public const string MyProfileSuffix = "MyProfile";

        public static Palette GetPalette() => Find("AlphaLeaderboardLine");

        /// <summary>
        /// The suffix is joined without a separator, so the player's own rank is "RankMyProfile"
        /// and anybody else's plain "Rank".
        /// </summary>
        public static string GetSuffix(bool isPlayer) => isPlayer ? MyProfileSuffix : "";

        public static PaletteSwatch GetRank(bool isPlayer) => GetPalette().Pick("Rank" + GetSuffix(isPlayer));

        public static PaletteSwatch GetBackground(bool isPlayer) => GetPalette().Pick("Background" + GetSuffix(isPlayer));

        public static PaletteSwatch GetAlphaKey(bool isPlayer) => GetPalette().Pick("AlphaKey" + GetSuffix(isPlayer));
    }
}
