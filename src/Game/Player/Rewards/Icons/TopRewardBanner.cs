/*
 * Switches the banner between an earned look, with styled text and a material of its own, and an
 * unearned one that shines and bounces.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The banner over the best reward of a draft box.</summary>
public sealed partial class TopRewardBanner : Component
{
    [Authored] private Picture _banner;
    [Authored] private GameObject _shine;
    [Authored] private Label _bannerText;
    [Authored] private Material _earnedMaterial;
    [Authored] private AnimationPlayer _bounceAnimation;

    public void SetEarnedColors(bool earned)
    {
        var text = LocalizationManager.GetLocalizedValue("popup_draft_box_top");
        _bannerText.Text = earned ? $"<style=box-earned>{text}</style>" : text;
        // Null takes the earned material off again, so the look can change in both directions.
        _banner.Material = earned ? _earnedMaterial : null;
        _bounceAnimation.Enabled = _shine.Active = !earned;
    }
}
