/*
 * Finds colours by dragon class, tile colour or resource, in three different ways. DragonClasses
 * has a palette for each class and asks all of them for the same swatch names, so there the
 * argument chooses the palette. GemsGlow has a single palette and puts the tile colour into the
 * swatch name. RewardSequence also has a single palette, but maps classes and resources to a few
 * plain colour names by switch. Enum names become part of look-up names in the first two, so
 * renaming a member there changes what is looked up.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>Colours of dragons, gems and what flies out of them.</content>
public static partial class Swatches
{
    public static class DragonClasses
    {
        /// <summary>
        /// These names carry no class, so a palette for a further class has to use the same ones
        /// for the methods below to find their swatches in it.
        /// </summary>
        public const string AbilityTextMainId = "Ability_Text_Main";
        public const string AbilityTextSecondaryId = "Ability_Text_Secondary";
        public const string AbilityIconId = "Ability_Icon";
        public const string BannerBackground = "Banner_Background";
        public const string AbilityIconAnimation = "Ability_Icon_Animation";
        public const string AbilityIconGlow = "Ability_Icon_Glow";
        public const string Projectile = "Projectile";
        public const string Shockwave = "Shockwave";
        public const string Impact = "Impact";
        public const string Trail = "Trail";
        public const string RankUpExplode = "RankUp_Explode";
        public const string RankUpRayburst = "RankUp_Rayburst";
        public const string RankUpSpeedlines = "RankUp_Speedlines";
        public const string PortraitLoadingBg = "PortraitLoadingBg";
        public const string PortraitLoadingFill = "PortraitLoadingFill";

        /// <summary>
        /// The class is written as its member name: DragonClass.Savage gives "Class_Savage". A
        /// value without a member would be written as its number.
        /// </summary>
        public static Palette GetPalette(DragonClass dragonClass) => Find($"Class_{dragonClass}");

        public static PaletteSwatch GetAbilityTextMain(DragonClass dragonClass) => GetPalette(dragonClass).Pick(AbilityTextMainId);

        public static PaletteSwatch GetAbilityTextSecondary(DragonClass dragonClass) => GetPalette(dragonClass).Pick(AbilityTextSecondaryId);

        public static PaletteSwatch GetAbilityIcon(DragonClass dragonClass) => GetPalette(dragonClass).Pick(AbilityIconId);

        public static PaletteSwatch GetBannerBackground(DragonClass dragonClass) => GetPalette(dragonClass).Pick(BannerBackground);

        public static PaletteSwatch GetAbilityIconAnimation(DragonClass dragonClass) => GetPalette(dragonClass).Pick(AbilityIconAnimation);

        public static PaletteSwatch GetAbilityIconGlow(DragonClass dragonClass) => GetPalette(dragonClass).Pick(AbilityIconGlow);

        public static PaletteSwatch GetProjectile(DragonClass dragonClass) => GetPalette(dragonClass).Pick(Projectile);

        public static PaletteSwatch GetShockwave(DragonClass dragonClass) => GetPalette(dragonClass).Pick(Shockwave);

        public static PaletteSwatch GetImpact(DragonClass dragonClass) => GetPalette(dragonClass).Pick(Impact);

        /// <summary>
        /// Taken from the palette of the class itself, whereas RewardSequence.GetTrail answers for
        /// the same class from its own shared palette. The two colours are independent of each
        /// other.
        /// </summary>
        public static PaletteSwatch GetTrail(DragonClass dragonClass) => GetPalette(dragonClass).Pick(Trail);

        public static PaletteSwatch GetRankUpExplode(DragonClass dragonClass) => GetPalette(dragonClass).Pick(RankUpExplode);

        public static PaletteSwatch GetRankUpRayburst(DragonClass dragonClass) => GetPalette(dragonClass).Pick(RankUpRayburst);

        public static PaletteSwatch GetRankUpSpeedlines(DragonClass dragonClass) => GetPalette(dragonClass).Pick(RankUpSpeedlines);

        public static PaletteSwatch GetPortraitLoadingBg(DragonClass dragonClass) => GetPalette(dragonClass).Pick(PortraitLoadingBg);

        public static PaletteSwatch GetPortraitLoadingFill(DragonClass dragonClass) => GetPalette(dragonClass).Pick(PortraitLoadingFill);
    }

    public static class GemsGlow
    {
        public static Palette GetPalette() => Find("GemsGlow");

        /// <summary>
        /// The ending is the member name of the tile colour, so each tile colour needs a swatch
        /// here and another one for the whole row.
        /// </summary>
        public static PaletteSwatch GetIdleGemGlow(TileColor tileColor) => GetPalette().Pick($"Idle_Gem_Glow_{tileColor}");

        public static PaletteSwatch GetWholeRowGlow(TileColor tileColor) => GetPalette().Pick($"Whole_Row_Glow_{tileColor}");
    }

    public static class RewardSequence
    {
        public const string Orange = "Orange";
        public const string Green = "Green";
        public const string Blue = "Blue";
        public const string Red = "Red";
        public const string Purple = "Purple";
        public const string White = "White";

        /// <summary>
        /// The space is part of the name that Find receives.
        /// </summary>
        public static Palette GetPalette() => Find("Reward Sequence");

        /// <summary>
        /// A class without an arm gets White. The scale ranges in the overload for resources repeat
        /// these pairs, so a change here needs the same change there if a class and its scales are
        /// to keep matching.
        /// </summary>
        public static PaletteSwatch GetTrail(DragonClass dragonClass) => GetPalette().Pick(dragonClass switch
        {
            DragonClass.Defender => Blue,
            DragonClass.Tactical => Green,
            DragonClass.Savage => Red,
            DragonClass.Cunning => Purple,
            DragonClass.Valorous => Orange,
            _ => White,
        });

        /// <summary>
        /// The ranges compare the numeric values of the enum, both ends included. Each takes in
        /// whatever lies between the Standard and the Flawless scale of a class, so
        /// ScaleSavageStandard, ScaleSavageFlawless and the values between them are all Red.
        /// Reordering ResourceType, or putting an unrelated member inside such a range, changes
        /// colours without an error. Resources that no arm covers get White.
        /// </summary>
        public static PaletteSwatch GetTrail(ResourceType resource) => GetPalette().Pick(resource switch
        {
            ResourceType.Rune or (>= ResourceType.ScaleTacticalStandard and <= ResourceType.ScaleTacticalFlawless) => Green,
            ResourceType.Coin or ResourceType.PuzzleEnergy
                or (>= ResourceType.ScaleValorousStandard and <= ResourceType.ScaleValorousFlawless) => Orange,
            ResourceType.Fish or ResourceType.Xp
                or (>= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleDefenderFlawless) => Blue,
            ResourceType.Egg or ResourceType.PvPEnergy
                or (>= ResourceType.ScaleSavageStandard and <= ResourceType.ScaleSavageFlawless) => Red,
            ResourceType.GuildEnergy or (>= ResourceType.ScaleCunningStandard and <= ResourceType.ScaleCunningFlawless) => Purple,
            _ => White,
        });
    }
}
