/*
 * Fills the head of an ability from its data, its rank and the palette of the dragon. Show writes
 * the texts and tints them, and has to come before HideGems, because it brings the gem line back
 * on each call. ExecuteIconAnimation is a separate step for a rank that has just risen: it lights
 * aura and glow and sets off the animator, and ResetState undoes both.
 */
using AudioSystem;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using static Kelvar.Swatches.DragonClasses;

namespace Kelvar;

/// <summary>The head of an ability in the colours of its dragon: sign, name, rank, and how many gems charge it.</summary>
public sealed partial class AbilityInfoComponentBlock : ComponentBlockBase
{
    private const string StartAnimationTrigger = "start";

    [Authored] private TextComponentBlock _abilityName;
    [Authored] private ImageComponentBlock _abilityImage;
    [Authored] private ImageComponentBlock _light;
    [Authored] private TextComponentBlock _abilityLevel;
    [Authored] private TextComponentBlock _abilityStatLevel;
    [Authored] private TextComponentBlock _spiritSpeed;
    [Authored] private ImageComponentBlock _aura;
    [Authored] private ImageComponentBlock _glow;
    [Authored, AnimationNeeds(Parameters = [StartAnimationTrigger])] private Animator _iconAnimator;

    /// <param name="rankStyleFormat">Markup around the rank; may be empty.</param>
    public void Show(AbilityData ability, int rank, bool hideRank, Palette palette, string rankStyleFormat)
    {
        Show();
        _abilityImage.ShowWithColor(palette.GetSwatch(AbilityIconId));
        // The light takes the swatch of the icon at half opacity, so the two stay in one hue
        // whatever the palette.
        _light.ShowWithColor(((Color)palette.GetSwatch(AbilityIconId)).WithAlpha(0.5f));
        _abilityName.Show(LocalizationUtils.GetAbilityTitle(ability.Guid!));
        _abilityName.SetColor(palette.GetSwatch(AbilityTextMainId));
        ShowLine(_spiritSpeed, "nur_train_spirit_speed", LocalizationUtils.GetSpiritSpeed(ability.SpiritTag));
        if (hideRank)
        {
            // An earlier call may have left both rank lines on show, so they are hidden here and
            // not merely left unfilled.
            HideAndReset(_abilityLevel, _abilityStatLevel);
            return;
        }

        // Without markup the bare placeholder stands in, so rank 3 gives "3", while a format of
        // "Rank {0}" gives "Rank 3".
        var rankText = Numbers.Fill(string.IsNullOrEmpty(rankStyleFormat) ? "{0}" : rankStyleFormat, rank);
        _abilityLevel.Show(rankText);
        // The highest rank is null while no config is loaded; the line is written all the same.
        ShowLine(_abilityStatLevel, "nur_train_ability_level", rankText, OrvaneConfig.LoadedConfig?.NurturingConfig?.AbilityRankMax);

        void ShowLine(TextComponentBlock line, string key, params object?[] values)
        {
            line.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue(key), values));
            line.SetColor(palette.GetSwatch(AbilityTextSecondaryId));
        }
    }

    /// <summary>Gems only charge the player's dragons.</summary>
    public void HideGems() => HideAndReset(_spiritSpeed);

    /// <summary>Celebrates a new rank.</summary>
    public void ExecuteIconAnimation(Palette palette)
    {
        _aura.ShowWithColor(palette.GetSwatch(AbilityIconAnimation));
        _glow.ShowWithColor(palette.GetSwatch(AbilityIconGlow));
        _iconAnimator.SetTrigger(StartAnimationTrigger);
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetRankUpAbility());
    }

    public override void ResetState()
    {
        HideAndReset(_abilityName, _abilityImage, _abilityLevel, _abilityStatLevel, _spiritSpeed, _aura, _glow);
        // Hiding the images doesn't wind the animator back, so a celebration that was cut short is
        // ended here.
        _iconAnimator.Timeline.Rebind();
    }
}
