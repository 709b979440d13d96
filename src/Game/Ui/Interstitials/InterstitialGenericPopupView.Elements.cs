/*
 * Declares the elements that templates can place, each marked with its display name. Since
 * templates go by the name of the field, renaming a field breaks those that list it, while a new
 * display name does not. ClearAllInternal hides and resets whatever CollectElements finds on the
 * popup.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <content>What templates can list. A feature adds its elements here.</content>
public sealed partial class InterstitialGenericPopupView
{
    [Authored, InterstitialElement("Title")] private InterstitialTitleComponentBlock _title;
    [Authored, InterstitialElement("Subtitle")] private InterstitialSubtitleComponentBlock _subtitle;
    [Authored, InterstitialElement("Description")] private InterstitialMessageComponentBlock _descriptionMessage;
    [Authored, InterstitialElement("Image")] private InterstitialImageComponentBlock _image;
    [Authored, InterstitialElement("New Tag")] private InterstitialNewTagComponentBlock _newTag;
    [Authored, InterstitialElement("Splitter")] private ObjectComponentBlock _splitter;
    [Authored, InterstitialElement("3D Render")] private EnvironmentRenderComponentBlock _environment;
    /// <summary>
    /// ShowInterstitial reads whether this and the confirmation button are active to decide if the
    /// footer is seen.
    /// </summary>
    [Authored, InterstitialElement("Timer")] private TimerComponentBlock _timer;
    [Authored, InterstitialElement("Confirmation Button")] private ConfirmationButtonBlock _confirmButton;
    [Authored, InterstitialElement("New Ability Banner")] private InterstitialAbilityBannerComponentBlock _abilityBanner;
    /// <summary>
    /// Both stickers are of one class, which chooses between discount and bonus by comparing
    /// prices, not by the field it sits in.
    /// </summary>
    [Authored, InterstitialElement("Bargain Sticker")] private InterstitialSaleComponentBlock _bargainSticker;
    [Authored, InterstitialElement("Bonus Sticker")] private InterstitialSaleComponentBlock _bonusSticker;
    [Authored, InterstitialElement("Resources Group")] private InterstitialResourcesComponentBlock _resourcesGroup;
    [Authored, InterstitialElement("Pack List")] private InterstitialPackListComponentBlock _packGroup;
    [Authored, InterstitialElement("Runes Visual")] private ObjectComponentBlock _runeAnchor;
    [Authored, InterstitialElement("Pile VFX")] private ObjectComponentBlock _pileVfxAnchor;

    /// <summary>
    /// Collects from the popup itself, because Initialize calls it before the templates are set up.
    /// </summary>
    private void ClearAllInternal()
    {
        foreach (var element in InterstitialTemplateComponentBlock.CollectElements(this).Values)
        {
            element.HideAndReset();
        }
    }
}
