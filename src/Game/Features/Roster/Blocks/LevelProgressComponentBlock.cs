/*
 * Presents a level-up or a rank-up of a dragon in one block. Each of the two variations shows the
 * block, lets SetRankUp pick the parts that belong to it, and fills those. Both then end in
 * ShowWithInfo, which sets the banner and hands new values and gains to the stat blocks, where
 * they count up.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>The new level of a dragon with its way to the next, or its new star, and what it has gained.</summary>
public sealed partial class LevelProgressComponentBlock : ComponentBlockBase
{
    [Authored] private GameObject[] _levelUpParts = [];
    [Authored] private RankUpShowcase _rankUp;
    [Authored] private TextComponentBlock _level;
    [Authored] private SliderComponentBlock _progress;
    [Authored] private Label _experienceInfo;
    [Authored] private StarTierComponentBlock _levelUpStars;
    [Authored] private BannerComponentBlock _banner;
    [Authored] private StatGainComponentBlock _power;
    [Authored] private StatGainComponentBlock _attack;
    [Authored] private StatGainComponentBlock _defense;
    [Authored] private StatGainComponentBlock _health;

    public void ShowLevelUpVariation(LevelUpInfo info, DragonClass classType)
    {
        Show();
        SetRankUp(false);
        _level.Show((object)info.NewLevel);
        _levelUpStars.ShowWithActiveTiers(info.CurrentTier, info.MaxTier);
        var isAtTop = info.ReachedTrainLevel || info.ReachedMaxLevel;
        // At either limit the bar gets 1 of 1 in place of the experience, so it doesn't depend on
        // what the cap is by then.
        _progress.ShowWithValues(isAtTop ? 1 : info.CurrentXp, isAtTop ? 1 : info.XpCap);
        // If both limits are reached, the training message wins. Below them the text is emptied,
        // or the message of an earlier dragon would stay.
        _experienceInfo.Text = isAtTop ? LocalizationManager.GetLocalizedValue(info.ReachedTrainLevel ? "nur_train_due" : "hatch_unlock_max_btn") : "";
        ShowWithInfo(info, classType);
    }

    public void ShowRankUpVariationAnimated(LevelUpInfo info, DragonData kind)
    {
        Show();
        SetRankUp(true);
        _rankUp.Show(kind, info.CurrentTier);
        ShowWithInfo(info, kind.ClassType);
    }

    /// <summary>
    /// Touches neither visibility nor the choice of parts, so a direct caller keeps the variation
    /// that is already on.
    /// </summary>
    public void ShowWithInfo(LevelUpInfo info, DragonClass classType)
    {
        _banner.Show(classType);
        // Power that hasn't grown passes null, which leaves out the gain and the counting: 500
        // with a difference of 0 stands at 500 at once, while a difference of 20 counts up from
        // 480 beside "(+20)".
        _power.Show(info.NewPower, info.PowerDifference > 0 ? info.PowerDifference : null);
        _attack.Show(info.NewAttack, info.AttackDifference);
        _defense.Show(info.NewDefense, info.DefenseDifference);
        _health.Show(info.NewHealth, info.HealthDifference);
    }

    public override void ResetState() => HideAndReset(_level, _progress, _levelUpStars, _banner, _power, _attack, _defense, _health);

    private void SetRankUp(bool isRankUp)
    {
        _levelUpParts.SetActiveAll(!isRankUp);
        _rankUp.GameObject.Active = isRankUp;
    }
}
