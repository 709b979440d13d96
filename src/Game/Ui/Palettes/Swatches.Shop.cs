/*
 * Turns an offer's tags, a draw's kind or a resource into a colour from the palettes. Each swatch
 * getter works in two steps: Find fetches a palette by id, then Pick takes one swatch from it by
 * id. The ids are put together from enum names and fixed words, so they have to match the palette
 * content exactly as spelled here. Nothing is cached, and the scale event colour also depends on
 * the weekday that TimeModel reports at the time of the call.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Colours of offers, draws and resources.</content>
public static partial class Swatches
{
    public static class ShopClasses
    {
        public const string Background = "Bg";
        public const string TimerBanner = "Timer_Banner";
        public const string Glow = "Glow";
        public const string Shine = "Shine";

        /// <summary>The tag that comes first here gives an offer its colours.</summary>
        public static readonly IReadOnlyList<Tag> Tags = [Tag.Vip, Tag.BestValue, Tag.OnSale, Tag.New];

        /// <summary>
        /// Walks Tags in order and stops at the first one the offer carries. An offer with both New
        /// and OnSale gets "Shop_OnSale", because OnSale stands earlier in the list; reordering
        /// Tags recolours such offers.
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

            // Reached when the offer has none of the listed tags, even if it has others.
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
        /// Asks TimeModel for today on each call, so a view that stays open past the change of day
        /// keeps the old colour until it asks again. On a Tuesday, type "Glow" gives "Red_Glow".
        /// </summary>
        public static PaletteSwatch GetScaleEventSwatch(string type) =>
            GetPalette().Pick($"{GetColorOf(ApplicationFacade.GetModel<TimeModel>().GetToday())}_{type}");

        public static PaletteSwatch GetTrustEventSwatch(string type) => GetPalette().Pick($"Trust_{type}");

        /// <summary>
        /// Only the draw's Type matters: Event leads to "Special_Bg" for type "Bg", and every other
        /// kind to "Default_Bg".
        /// </summary>
        public static PaletteSwatch GetDefaultSwatch(IGacha gacha, string type) =>
            GetPalette().Pick($"{(gacha.Type == GachaType.Event ? "Special" : "Default")}_{type}");

        public static PaletteSwatch GetDefaultBg() => GetPalette().Pick("Default_Bg");

        public static PaletteSwatch GetYellowBg() => GetPalette().Pick("Yellow_Bg");

        /// <summary>
        /// Saturday and Sunday have no arm of their own and share "Weekend".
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

        /// <summary>
        /// For a tactical scale of any grade this is "GreenScale_Background".
        /// </summary>
        public static PaletteSwatch GetBackground(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Background");

        public static PaletteSwatch GetFrame(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Frame");

        public static PaletteSwatch GetShine(ResourceType resource) => GetPalette().Pick($"{GetPrefix(resource)}_Shine");

        public static PaletteSwatch GetSoldOutBackground() => GetPalette().Pick("SoldOut_Background");

        public static PaletteSwatch GetSoldOutFrame() => GetPalette().Pick("SoldOut_Frame");

        public static PaletteSwatch GetSoldOutShine() => GetPalette().Pick("SoldOut_Shine");
    }
}
