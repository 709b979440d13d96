/*
 * Answers which colour a piece of the interface should have, by turning game values into a palette
 * id and a swatch id. The nested classes group the questions by screen or topic; nearly all their
 * getters run through Find, which fetches the palette, and Pick, which takes the swatch. Both give
 * a usable substitute when content is lacking and pass the problem to Report. Report either logs
 * it once or, while FindMissing runs a trial on the current thread, collects it for the caller.
 * Ids are often built from enum names or arguments, so renaming an enum member changes which
 * content entry is looked up.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Which colour of the content belongs to what: a dragon's class, a league, a shop's tag. Designers change the colours in
/// content/look/palettes.json; code asks here and never names a colour itself.
/// </summary>
public static class Swatches
{
    /// <summary>
    /// Problems already logged outside a trial, held as their full text. The set is never emptied,
    /// so a getter that a screen calls again and again warns once for each distinct problem.
    /// </summary>
    private static readonly HashSet<string> Missing = [];

    /// <summary>Palettes that the content check tries out, and what it hears about them.</summary>
    [ThreadStatic]
    private static (PaletteAsset Palettes, HashSet<string> Problems)? _trial;

    /// <summary>What the game would lack if these were its palettes.</summary>
    /// <param name="ask">Asks for the colours.</param>
    public static IReadOnlyCollection<string> FindMissing(PaletteAsset palettes, Action ask)
    {
        // The same set goes into the trial and back to the caller: Report adds to it while ask
        // runs. Being a set, it keeps one copy of a problem that is met several times.
        var problems = new HashSet<string>();
        // From here Find reads the given palettes instead of the game's, but only on this thread,
        // because the field is thread static. Colours requested on another thread, or after ask
        // has returned, are not part of the trial.
        _trial = (palettes, problems);
        try
        {
            ask();
        }
        finally
        {
            // Runs even if ask throws. Without it, later lookups on this thread would go on
            // reading the trial palettes, and their problems would land in a set nobody reads
            // instead of the log. The exception still reaches the caller, who then gets no list.
            _trial = null;
        }

        return problems;
    }

    /// <summary>
    /// Never returns null, so getters can chain Pick straight onto it.
    /// </summary>
    private static Palette Find(string paletteId)
    {
        // Outside a trial the left side is null, and the lookup falls to the palettes of the game.
        if ((_trial?.Palettes ?? AssetDatabase.PaletteAsset).GetPalette(paletteId) is { } palette)
        {
            return palette;
        }

        Report($"There is no palette \"{paletteId}\".");
        // The empty palette keeps the requested id so that Pick can name it in its own report. A
        // lacking "Arena" palette asked for "Text_Victory" therefore leads to two problems: one
        // for the palette and one for the colour.
        return new Palette(paletteId, []);
    }

    /// <summary>A colour that the content lacks is white, so that what should have it can still be seen.</summary>
    private static PaletteSwatch Pick(this Palette palette, string swatchId)
    {
        var swatch = palette.GetSwatch(swatchId);
        // An unknown id is recognised by the Id of the swatch that comes back being null, not by
        // the swatch itself being null.
        if (swatch.Id != null)
        {
            return swatch;
        }

        Report($"The palette \"{palette.Id}\" has no colour \"{swatchId}\".");
        // The substitute carries the requested id, so a caller can't recognise it by a null Id;
        // only the report tells that the content lacks it.
        return new PaletteSwatch(swatchId, Color.White);
    }

    /// <summary>
    /// A trial and the log are kept apart: a problem found in a trial is not entered in Missing, so
    /// the game still warns about it when it meets the same one in play. The full text is the key,
    /// which means that two swatches lacking in one palette are two problems.
    /// </summary>
    private static void Report(string problem)
    {
        if (_trial is { } trial)
        {
            // The pattern copied the tuple, but the copy refers to the same set that FindMissing
            // returns.
            trial.Problems.Add(problem);
        }
        else if (Missing.Add(problem))
        {
            Log.Warning($"{problem} Add it to content/look/palettes.json.");
        }
    }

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
        /// Several kinds share a colour: a missed hit and a missing dragon both use MissDamage.
        /// Invalid is the kind that gets the healing colour, while a kind without an arm of its own
        /// falls to NormalDamage, so a new damage type shows as normal until it is added here.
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

    /// <summary>
    /// Colours by region: the region id becomes the end of the swatch id. A new region needs four
    /// entries in the palette, for MainBackground, PanelBackground, PanelBackground_glow and
    /// Ornaments, or those parts turn white.
    /// </summary>
    public static class BattleInfoView
    {
        public static Palette GetPalette() => Find("BattleInfoView");

        public static PaletteSwatch GetMainBackground(string regionId) => GetPalette().Pick($"MainBackground_{regionId}");

        public static PaletteSwatch GetPanelBackground(string regionId) => GetPalette().Pick($"PanelBackground_{regionId}");

        public static PaletteSwatch GetPanelBackgroundGlow(string regionId) => GetPalette().Pick($"PanelBackground_glow_{regionId}");

        /// <summary>
        /// The arena is treated as a region with the id "PVP_Player", which gives
        /// "PanelBackground_PVP_Player".
        /// </summary>
        public static PaletteSwatch GetArenaPanelBackground() => GetPanelBackground("PVP_Player");

        public static PaletteSwatch GetArenaPanelBackgroundGlow() => GetPanelBackgroundGlow("PVP_Player");

        public static PaletteSwatch GetOrnaments(string regionId) => GetPalette().Pick($"Ornaments_{regionId}");

        /// <summary>
        /// The roster knows no regions, only whether the fight is against a player; the plain id
        /// has no suffix.
        /// </summary>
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
        /// The league name goes into the id unchanged, so it must be the name used in the content
        /// and not a translated one. "Gold" would give "Gold_League", and the two star getters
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
        /// Shared by the three getters below, so that they agree on how the player's own line is
        /// marked.
        /// </summary>
        public static string GetSuffix(bool isPlayer) => isPlayer ? MyProfileSuffix : "";

        /// <summary>
        /// The suffix follows without an underscore: the player's own line asks for
        /// "RankMyProfile".
        /// </summary>
        public static PaletteSwatch GetRank(bool isPlayer) => GetPalette().Pick("Rank" + GetSuffix(isPlayer));

        public static PaletteSwatch GetBackground(bool isPlayer) => GetPalette().Pick("Background" + GetSuffix(isPlayer));

        public static PaletteSwatch GetAlphaKey(bool isPlayer) => GetPalette().Pick("AlphaKey" + GetSuffix(isPlayer));
    }

    /// <summary>
    /// Each dragon class has a palette of its own, and all of them use the same swatch ids, which
    /// are the constants here. A new swatch therefore has to be added to the palette of every
    /// class, and a new class needs a palette with the full set.
    /// </summary>
    public static class DragonClasses
    {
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
        /// The enum member's name is part of the id, as in "Class_Defender". Renaming a member
        /// without renaming the palette makes all of that class's colours white.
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
        /// One entry for each tile colour, named after the enum member; the row glow below needs
        /// its own entry for the same colour.
        /// </summary>
        public static PaletteSwatch GetIdleGemGlow(TileColor tileColor) => GetPalette().Pick($"Idle_Gem_Glow_{tileColor}");

        public static PaletteSwatch GetWholeRowGlow(TileColor tileColor) => GetPalette().Pick($"Whole_Row_Glow_{tileColor}");
    }

    /// <summary>
    /// Colours for rewards, named by hue. The two GetTrail overloads agree on scales: a Savage
    /// dragon and a Savage scale of any grade both give Red, so a change to one mapping usually
    /// belongs in the other too.
    /// </summary>
    public static class RewardSequence
    {
        public const string Orange = "Orange";
        public const string Green = "Green";
        public const string Blue = "Blue";
        public const string Red = "Red";
        public const string Purple = "Purple";
        public const string White = "White";

        /// <summary>
        /// This id is written with a space, unlike the others here, and has to match the content
        /// that way.
        /// </summary>
        public static Palette GetPalette() => Find("Reward Sequence");

        /// <summary>
        /// A class without an arm gets White, which is an entry of the palette like the rest and is
        /// reported if the content lacks it.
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
        /// The scale arms compare enum values as numbers. They hold only while the grades of a
        /// class lie together in ResourceType, with Standard lowest and Flawless highest; a member
        /// inserted between them takes that class's colour. Resources that are not named here get
        /// White.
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

    /// <summary>
    /// The constants don't always repeat their ids: DefaultId is "Basic", and the Inactive ones end
    /// in "Deactivated". The content is matched by the string, so constants can be renamed freely
    /// but their values can't. A confirm button has separate entries for its face and its text in
    /// each of three states.
    /// </summary>
    public static class Buttons
    {
        public const string DefaultId = "Basic";
        public const string NoId = "No";
        public const string ConfirmActiveId = "Confirm_Active";
        public const string ConfirmInactiveId = "Confirm_Deactivated";
        public const string ConfirmBlockedId = "Confirm_Blocked";
        public const string TextConfirmActiveId = "Text_Confirm_Active";
        public const string TextConfirmInactiveId = "Text_Confirm_Deactivated";
        public const string TextConfirmBlockedId = "Text_Confirm_Blocked";
        public const string Vip = "Vip";
        public const string Facebook = "Facebook";

        public static Palette GetPalette() => Find("Buttons");

        public static PaletteSwatch GetDefault() => GetPalette().Pick(DefaultId);

        public static PaletteSwatch GetNo() => GetPalette().Pick(NoId);

        public static PaletteSwatch GetConfirmActive() => GetPalette().Pick(ConfirmActiveId);

        public static PaletteSwatch GetConfirmInactive() => GetPalette().Pick(ConfirmInactiveId);

        public static PaletteSwatch GetConfirmBlocked() => GetPalette().Pick(ConfirmBlockedId);

        public static PaletteSwatch GetTextConfirmActive() => GetPalette().Pick(TextConfirmActiveId);

        public static PaletteSwatch GetTextConfirmInactive() => GetPalette().Pick(TextConfirmInactiveId);

        public static PaletteSwatch GetTextConfirmBlocked() => GetPalette().Pick(TextConfirmBlockedId);

        public static PaletteSwatch GetVip() => GetPalette().Pick(Vip);

        public static PaletteSwatch GetFacebook() => GetPalette().Pick(Facebook);
    }

    public static class ButtonFaces
    {
        /// <summary>
        /// The faces by name, for code that needs to go through them. Get doesn't check against
        /// this list, so a face added to the content has to be added here as well to be found that
        /// way.
        /// </summary>
        public static readonly IReadOnlyList<string> All = ["Green", "Gold", "Blue", "Red", "Purple", "Grey"];

        /// <summary>
        /// A name outside All is looked up like any other, and comes back white with a report if
        /// the palette lacks it.
        /// </summary>
        public static PaletteSwatch Get(string face) => Find("ButtonFaces").Pick(face);
    }

    /// <summary>
    /// Red and Green here are swatch ids in the "Notifications" palette and have no tie to the
    /// equally named ones in RewardSequence, so each can be tuned alone.
    /// </summary>
    public static class Notifications
    {
        public const string Red = "Red";
        public const string Green = "Green";

        public static Palette GetPalette() => Find("Notifications");

        public static PaletteSwatch GetGreenNotification() => GetPalette().Pick(Green);

        public static PaletteSwatch GetRedNotification() => GetPalette().Pick(Red);
    }

    public static class PositiveNegativeText
    {
        public static Palette GetPalette() => Find("PositiveNegativeText");

        public static PaletteSwatch GetPositive() => GetPalette().Pick("Positive");

        public static PaletteSwatch GetNegative() => GetPalette().Pick("Negative");
    }

    /// <summary>
    /// The fill and the full-capacity colour are separate entries; choosing between them is left to
    /// the caller.
    /// </summary>
    public static class ProgressBar
    {
        public const string Fill = "Fill";
        public const string MaxCapacity = "MaxCapacity";

        public static Palette GetPalette() => Find("ProgressBar");

        public static PaletteSwatch GetFill() => GetPalette().Pick(Fill);

        public static PaletteSwatch GetMaxCapacity() => GetPalette().Pick(MaxCapacity);
    }

    /// <summary>
    /// News have two independent colours, one for the background by whether they are pinned and one
    /// by kind. For an unknown kind, GetNewsTypePalette skips Find and Pick, so nothing is reported
    /// and the swatch has a null Id, where other gaps give a white one.
    /// </summary>
    public static class MessageCenter
    {
        public const string PinnedNews = "PinnedNewsBg";
        public const string UnpinnedNews = "UnpinnedNewsBg";
        public const string PatchNotesNewsType = "PatchNotesNewsType";
        public const string SpecialEventNewsType = "SpecialEventNewsType";
        public const string SpecialOfferNewsType = "SpecialOfferNewsType";

        public static Palette GetPalette() => Find("MessageCenter");

        public static PaletteSwatch GetNewsBgPalette(bool isPinned) => GetPalette().Pick(isPinned ? PinnedNews : UnpinnedNews);

        /// <summary>The empty swatch for a kind that this version doesn't know.</summary>
        public static PaletteSwatch GetNewsTypePalette(NewsType newsType) => newsType switch
        {
            NewsType.PatchNotes => GetPalette().Pick(PatchNotesNewsType),
            NewsType.SpecialEvent => GetPalette().Pick(SpecialEventNewsType),
            NewsType.SpecialOffer => GetPalette().Pick(SpecialOfferNewsType),
            _ => default,
        };
    }

    /// <summary>
    /// Backgrounds and dividers come in pairs, Basic and Complete, and the caller decides which
    /// state applies.
    /// </summary>
    public static class BookOfDragons
    {
        public static Palette GetPalette() => Find("BookOfDragons");

        public static PaletteSwatch GetButtonClaimable() => GetPalette().Pick("Button_Claimable");

        public static PaletteSwatch GetBackgroundBasic() => GetPalette().Pick("Background_Basic");

        public static PaletteSwatch GetBackgroundComplete() => GetPalette().Pick("Background_Complete");

        public static PaletteSwatch GetDividerBasic() => GetPalette().Pick("Divider_Basic");

        public static PaletteSwatch GetDividerComplete() => GetPalette().Pick("Divider_Complete");
    }

    /// <summary>
    /// Locked and unlocked are two palettes with the same four swatch ids. The flag picks the
    /// palette and never the id, so an entry added to one has to be added to the other.
    /// </summary>
    public static class Breeding
    {
        public const string BgId = "Bg";
        public const string TextureId = "Texture";
        public const string GlowId = "Glow";
        public const string OrnamentsId = "Ornaments";

        public static Palette GetLockedPalette() => Find("Breeding_Locked");

        public static Palette GetUnlockedPalette() => Find("Breeding_Unlocked");

        public static Palette GetPalette(bool locked) => locked ? GetLockedPalette() : GetUnlockedPalette();

        public static PaletteSwatch GetBg(bool locked) => GetPalette(locked).Pick(BgId);

        public static PaletteSwatch GetTexture(bool locked) => GetPalette(locked).Pick(TextureId);

        public static PaletteSwatch GetGlow(bool locked) => GetPalette(locked).Pick(GlowId);

        public static PaletteSwatch GetOrnaments(bool locked) => GetPalette(locked).Pick(OrnamentsId);
    }

    public static class ShopClasses
    {
        public const string Background = "Bg";
        public const string TimerBanner = "Timer_Banner";
        public const string Glow = "Glow";
        public const string Shine = "Shine";

        /// <summary>The tag that comes first here gives an offer its colours.</summary>
        public static readonly IReadOnlyList<Tag> Tags = [Tag.Vip, Tag.BestValue, Tag.OnSale, Tag.New];

        /// <summary>
        /// The first tag of Tags that the offer carries wins. VIP together with New gives
        /// "Shop_Vip", since Vip is listed first. A tag that is missing from Tags has no effect on
        /// the colours.
        /// </summary>
        public static Palette GetPalette(Tag shopTag)
        {
            foreach (var tag in Tags)
            {
                if (shopTag.HasFlag(tag))
                {
                    return Find($"Shop_{tag}");
                }
            }

            // Offers with none of the listed tags end here, so this palette needs the same four
            // swatches as the tagged ones.
            return Find("Shop_Default");
        }

        public static PaletteSwatch GetBackgroundColor(Tag shopTag) => GetPalette(shopTag).Pick(Background);

        public static PaletteSwatch GetTimerBannerColor(Tag shopTag) => GetPalette(shopTag).Pick(TimerBanner);

        public static PaletteSwatch GetGlowColor(Tag shopTag) => GetPalette(shopTag).Pick(Glow);

        public static PaletteSwatch GetShineColor(Tag shopTag) => GetPalette(shopTag).Pick(Shine);
    }

    /// <summary>The panels of the draws. Each day of the week has a colour.</summary>
    public static class Panel
    {
        public const string Background = "Bg";
        public const string Glow = "Glow";

        public static Palette GetPalette() => Find("Panel");

        /// <summary>
        /// The day comes from the caller, which lets a check go through the whole week without
        /// waiting for it. Wednesday with "Glow" gives "Blue_Glow".
        /// </summary>
        public static PaletteSwatch GetScaleEventSwatch(DayOfWeek day, string type) => GetPalette().Pick($"{GetColorOf(day)}_{type}");

        public static PaletteSwatch GetTrustEventSwatch(string type) => GetPalette().Pick($"Trust_{type}");

        /// <summary>
        /// Event draws use the "Special" entries and every other kind the "Default" ones, so a new
        /// GachaType needs no content of its own.
        /// </summary>
        public static PaletteSwatch GetDefaultSwatch(GachaType gacha, string type) =>
            GetPalette().Pick($"{(gacha == GachaType.Event ? "Special" : "Default")}_{type}");

        public static PaletteSwatch GetDefaultBg() => GetPalette().Pick("Default_Bg");

        /// <summary>
        /// The same entry that a scale event uses for its background on a Friday, so changing it in
        /// the content changes both.
        /// </summary>
        public static PaletteSwatch GetYellowBg() => GetPalette().Pick("Yellow_Bg");

        /// <summary>
        /// Covers five weekdays; Saturday and Sunday fall through to "Weekend". The content needs
        /// six sets of entries, not seven.
        /// </summary>
        private static string GetColorOf(DayOfWeek day) => day switch
        {
            DayOfWeek.Monday => "Purple",
            DayOfWeek.Tuesday => "Red",
            DayOfWeek.Wednesday => "Blue",
            DayOfWeek.Thursday => "Green",
            DayOfWeek.Friday => "Yellow",
            _ => "Weekend",
        };
    }

    /// <summary>
    /// Card colours are looked up by a prefix and a part. GetPrefix folds the grades of a class's
    /// scales into one prefix by comparing enum values, so it relies on the same order of
    /// ResourceType as RewardSequence. Other resources use their own name: Coin gives
    /// "Coin_Background". Valorous scales are "YellowScale" here but Orange in the reward trail.
    /// </summary>
    public static class ResourceCard
    {
        public static Palette GetPalette() => Find("ResourceCard");

        /// <summary>The scales of a class have one colour, whatever their grade.</summary>
        public static string GetPrefix(ResourceType resource) => resource switch
        {
            >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleDefenderFlawless => "BlueScale",
            >= ResourceType.ScaleTacticalStandard and <= ResourceType.ScaleTacticalFlawless => "GreenScale",
            >= ResourceType.ScaleSavageStandard and <= ResourceType.ScaleSavageFlawless => "RedScale",
            >= ResourceType.ScaleCunningStandard and <= ResourceType.ScaleCunningFlawless => "PurpleScale",
            >= ResourceType.ScaleValorousStandard and <= ResourceType.ScaleValorousFlawless => "YellowScale",
            _ => resource.ToString(),
        };

        public static PaletteSwatch GetBackground(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Background");

        public static PaletteSwatch GetFrame(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Frame");

        public static PaletteSwatch GetShine(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Shine");

        /// <summary>
        /// Sold-out cards look alike whatever they held, so these three take no resource.
        /// </summary>
        public static PaletteSwatch GetSoldOutBackground() => GetPalette().Pick("SoldOut_Background");

        public static PaletteSwatch GetSoldOutFrame() => GetPalette().Pick("SoldOut_Frame");

        public static PaletteSwatch GetSoldOutShine() => GetPalette().Pick("SoldOut_Shine");
    }
}
