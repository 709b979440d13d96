/*
 * Each kind of reward has its own entry method, which fills the picture and text, colours the
 * layers and decides whether a tap does anything. Protection and free draft go through
 * SetMiscCard, which turns the button off; a chest hides the picture, shows a model in its place
 * and turns the button on. SetupColors paints the shared layers in the rune colours or in the
 * sold-out look. ResetCard clears images, chest and listeners before the card is used for another
 * reward.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of a reward that is neither a dragon nor a resource: protection in the arena, a free draft, a chest.</summary>
public sealed partial class MiscCardUI : CardUiBase
{
    [Authored] private Material _soldOutMaterial;
    [Authored] private ChestMfx _chestMfx;
    [Authored] private Button _button;

    [Authored] public ImageComponentBlock[] FrameImages { get; set; } = [];
    [Authored] public ImageComponentBlock BackgroundImage { get; set; }
    [Authored] public ImageComponentBlock ShineImage { get; set; }
    [Authored] public ImageComponentBlock GlowImage { get; set; }
    [Authored] public ImageComponentBlock Image { get; set; }
    [Authored] public Label AmountText { get; set; }

    public override void ResetCard()
    {
        ImageComponentBlock[] images = [Image, ShineImage, BackgroundImage, GlowImage, .. FrameImages];
        Array.ForEach(images, static image => image.ResetState());
        FreeDraftBoxBanner?.Hide();
        _chestMfx.ClearChest();
        _chestMfx.GameObject.Active = false;
        _button.Click.RemoveAllListeners();
    }

    /// <summary>It has no more to tell, so that a tap goes to what it lies on.</summary>
    public void SetMiscCard(Sprite? sprite, string text, bool locked)
    {
        _button.Enabled = false;
        Image.ShowWithImage(sprite, null);
        AmountText.Text = locked ? $"<style=box-earned>{text}</style>" : text;
    }

    /// <summary>
    /// Leaves Image alone, so a caller that wants the picture to look sold out has to set its
    /// material too.
    /// </summary>
    public void SetupColors(bool locked)
    {
        foreach (var frame in FrameImages)
        {
            Show(frame, Swatches.ResourceCard.GetFrame(ResourceType.Rune), locked);
        }

        Show(BackgroundImage, Swatches.ResourceCard.GetBackground(ResourceType.Rune), locked);
        ShineImage.SetColor(Swatches.ResourceCard.GetShine(ResourceType.Rune));
        GlowImage.GameObject.Active = ShineImage.GameObject.Active = !locked;
    }

    public void SetProtectionCard(bool locked)
    {
        // The setting is in hours and the text is made from seconds, so 24 hours become 86400. A
        // missing configuration counts as zero hours.
        var hours = OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.ProtectionDurationUpsell ?? 0;
        SetMiscCard(AssetDatabase.IconAsset.GetSprite("Arena_Protection"), StringUtil.GetDurationString(hours * 3600), locked);
        SetupColors(locked);
        // Setting null when unlocked takes off a sold-out material left from an earlier call.
        Image.SetMaterial(locked ? _soldOutMaterial : null);
    }

    public void SetFreeDraftCard()
    {
        SetMiscCard(AssetDatabase.IconAsset.GetSprite("DraftBox"), Numbers.Times(1) + " " + LocalizationManager.GetLocalizedValue("market_free_banner"), locked: false);
        SetupColors(locked: false);
        GameObject.Active = true;
    }

    public void SetChest(string chestGuid, string chestId)
    {
        Image.Hide();
        SetupColors(locked: false);
        _chestMfx.GameObject.Active = true;
        // Takes away the chest of an earlier call before the new one goes in.
        _chestMfx.ClearChest();
        // Loads within this call, so the chest is there when the method returns. An unknown id or
        // a missing prefab passes null on to SetChest.
        _chestMfx.SetChest(AssetDatabase.ChestTemplateAsset.GetChestInfo(chestId)?.Chest.LoadSync()?.Instantiate());
        _chestMfx.SetButtonActive(false);
        AmountText.Text = Numbers.Times(1);
        // Has to be turned on again, because SetMiscCard may have turned it off and ResetCard does
        // not restore it.
        _button.Enabled = true;
        // Clearing first keeps a second SetChest from leaving two listeners, which would open the
        // old chest's tooltip as well.
        _button.Click.RemoveAllListeners();
        _button.Click.AddListener(() => OnShowChestTooltip(chestId, chestGuid));
    }

    public static void OnShowChestTooltip(string chestId, string chestGuid) =>
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDirectChestTooltip.Invoke(chestId, chestGuid);

    /// <summary>
    /// Locked layers go white under the sold-out material; unlocked ones get their colour and lose
    /// that material.
    /// </summary>
    private void Show(ImageComponentBlock image, Color color, bool locked)
    {
        image.ShowWithColor(locked ? Color.White : color);
        image.SetMaterial(locked ? _soldOutMaterial : null);
    }
}
