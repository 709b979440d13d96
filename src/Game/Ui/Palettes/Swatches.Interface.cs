/*
 * Gives the colours of interface parts, grouped by the control or screen that uses them. Most
 * methods pass one fixed swatch name to Pick on the palette of their class, so the caller chooses
 * a state by choosing the method. Where a flag or a kind decides instead, it selects the swatch
 * name in MessageCenter, but the whole palette in Breeding. Nothing is stored, and the swatches
 * convert implicitly to Color where a plain colour is wanted.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>Colours of buttons, bars, marks and single screens.</content>
public static partial class Swatches
{
    public static class Buttons
    {
        /// <summary>
        /// The constant and its value differ here: the swatch is named "Basic", not "Default". The
        /// value is what gets looked up, so it has to follow the palette, while the constant's own
        /// name can change freely.
        /// </summary>
        public const string DefaultId = "Basic";
        public const string NoId = "No";
        public const string ConfirmActiveId = "Confirm_Active";
        /// <summary>
        /// "Inactive" in the code is "Deactivated" in the palette, both for the button and for its
        /// text.
        /// </summary>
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

        /// <summary>
        /// Active, inactive and blocked each have two swatches, one for the button and one for its
        /// text. Nothing ties them together, so a caller that changes the state has to fetch both:
        /// for blocked these are "Confirm_Blocked" and "Text_Confirm_Blocked".
        /// </summary>
        public static PaletteSwatch GetConfirmActive() => GetPalette().Pick(ConfirmActiveId);

        public static PaletteSwatch GetConfirmInactive() => GetPalette().Pick(ConfirmInactiveId);

        public static PaletteSwatch GetConfirmBlocked() => GetPalette().Pick(ConfirmBlockedId);

        public static PaletteSwatch GetTextConfirmActive() => GetPalette().Pick(TextConfirmActiveId);

        public static PaletteSwatch GetTextConfirmInactive() => GetPalette().Pick(TextConfirmInactiveId);

        public static PaletteSwatch GetTextConfirmBlocked() => GetPalette().Pick(TextConfirmBlockedId);

        public static PaletteSwatch GetVip() => GetPalette().Pick(Vip);

        public static PaletteSwatch GetFacebook() => GetPalette().Pick(Facebook);
    }

    public static class Notifications
    {
        /// <summary>
        /// Red and Green also name swatches in the reward palette. Swatch names only have to be
        /// distinct within their own palette, so the two pairs can have different colours.
        /// </summary>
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

    public static class ProgressBar
    {
        /// <summary>
        /// Fill and MaxCapacity are separate swatches, and nothing here compares an amount with a
        /// limit. The caller decides when the bar counts as full and asks for the other one.
        /// </summary>
        public const string Fill = "Fill";
        public const string MaxCapacity = "MaxCapacity";

        public static Palette GetPalette() => Find("ProgressBar");

        public static PaletteSwatch GetFill() => GetPalette().Pick(Fill);

        public static PaletteSwatch GetMaxCapacity() => GetPalette().Pick(MaxCapacity);
    }

    public static class MessageCenter
    {
        public const string PinnedNews = "PinnedNewsBg";
        public const string UnpinnedNews = "UnpinnedNewsBg";
        public const string PatchNotesNewsType = "PatchNotesNewsType";
        public const string SpecialEventNewsType = "SpecialEventNewsType";
        public const string SpecialOfferNewsType = "SpecialOfferNewsType";

        public static Palette GetPalette() => Find("MessageCenter");

        /// <summary>
        /// Returns a single swatch in spite of its name, as does the method for news types below.
        /// The flag only changes the name: true asks for "PinnedNewsBg", false for
        /// "UnpinnedNewsBg", both in the same palette.
        /// </summary>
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
    /// Background and divider each come in a basic and a complete form. The caller has to take both
    /// from the same form, since no method here receives the state.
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

    public static class Breeding
    {
        /// <summary>
        /// Both breeding palettes are asked for these same four names, so a swatch that is added or
        /// renamed in one has to be changed in the other as well.
        /// </summary>
        public const string BgId = "Bg";
        public const string TextureId = "Texture";
        public const string GlowId = "Glow";
        public const string OrnamentsId = "Ornaments";

        public static Palette GetLockedPalette() => Find("Breeding_Locked");

        public static Palette GetUnlockedPalette() => Find("Breeding_Unlocked");

        /// <summary>
        /// The flag selects the palette and leaves the swatch name alone: GetBg(true) looks for
        /// "Bg" in "Breeding_Locked", GetBg(false) for "Bg" in "Breeding_Unlocked". The four
        /// methods below all go through here, so passing them the same flag keeps their colours
        /// from one set.
        /// </summary>
        public static Palette GetPalette(bool locked) => locked ? GetLockedPalette() : GetUnlockedPalette();

        public static PaletteSwatch GetBg(bool locked) => GetPalette(locked).Pick(BgId);

        public static PaletteSwatch GetTexture(bool locked) => GetPalette(locked).Pick(TextureId);

        public static PaletteSwatch GetGlow(bool locked) => GetPalette(locked).Pick(GlowId);

        public static PaletteSwatch GetOrnaments(bool locked) => GetPalette(locked).Pick(OrnamentsId);
    }
}
