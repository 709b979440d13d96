/*
 * Writes the logs of one dragon in one wave into a column of labels. TeamSummaryLogView looks the
 * logs up for each page and calls FillWithLogs, which does no sums of its own: totals, averages
 * and rates come ready from BattleDragonLogs. Amounts are written as they are, while rates pass
 * through BattleLogsUtils.ToPercent.
 */
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>What a dragon has done in a wave.</summary>
public sealed partial class DragonSummaryLogView : Component
{
    [Authored] private Label _id;
    [Authored] private Label _basicDamage;
    [Authored] private Label _averageBasicDamage;
    [Authored] private Label _abilityDamage;
    [Authored] private Label _averageAbilityDamage;
    [Authored] private Label _heal;
    [Authored] private Label _averageHeal;
    [Authored] private Label _shield;
    [Authored] private Label _revitalized;
    [Authored] private Label _fainted;
    [Authored] private Label _missedPercentage;
    [Authored] private Label _weakPercentage;
    [Authored] private Label _neutralPercentage;
    [Authored] private Label _strongPercentage;
    [Authored] private Label _critPercentage;

    /// <summary>
    /// Overwrites every label, because the same column is filled again on each page and would
    /// otherwise keep numbers of another wave or dragon.
    /// </summary>
    public void FillWithLogs(string dragonId, BattleDragonLogs logs)
    {
        _id.Text = BattleLogsUtils.ToHeading(dragonId);
        _basicDamage.Text = $"{logs.TotalBasicDamage}";
        // No rounding or culture is given here, so the form of an average follows its type and the
        // current culture.
        _averageBasicDamage.Text = $"{logs.AverageDamagePerBasicAttack}";
        _abilityDamage.Text = $"{logs.TotalAbilityDamage}";
        _averageAbilityDamage.Text = $"{logs.AverageDamagePerAbility}";
        _heal.Text = $"{logs.TotalHealingDone}";
        _averageHeal.Text = $"{logs.AverageHealingDone}";
        _shield.Text = $"{logs.TotalShieldGiven}";
        _revitalized.Text = $"{logs.NbDragonsRevitalized}";
        _fainted.Text = $"{logs.NbTimesDefeated}";
        _missedPercentage.Text = BattleLogsUtils.ToPercent(logs.MissedAttacksRate);
        _weakPercentage.Text = BattleLogsUtils.ToPercent(logs.WeakAttacksRate);
        _neutralPercentage.Text = BattleLogsUtils.ToPercent(logs.NeutralAttacksRate);
        _strongPercentage.Text = BattleLogsUtils.ToPercent(logs.StrongAttacksRate);
        _critPercentage.Text = BattleLogsUtils.ToPercent(logs.CriticalAttacksRate);
    }
}
