/*
 * Copies a dragon's values into labels when TeamInitializationLogView fills its column; nothing
 * here follows later changes, so new numbers need another call.
 */
using System.Globalization;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>The numbers with which a dragon begins the battle.</summary>
public sealed partial class DragonInitializationLogView : Component
{
    [Authored] private Label _id;
    [Authored] private Label _tag1;
    [Authored] private Label _tag2;
    [Authored] private Label _powerRating;
    [Authored] private Label _level;
    [Authored] private Label _health;
    [Authored] private Label _attack;
    [Authored] private Label _defense;
    [Authored] private Label _maxSpirit;
    [Authored] private Label _criticalChance;

    public void FillWithData(BattleDragonData dragon)
    {
        _id.Text = BattleLogsUtils.ToHeading(dragon.DragonId);
        // A dragon may lack either tag; the empty text also clears what an earlier dragon left in
        // the label.
        _tag1.Text = dragon.Data.Tag1 ?? "";
        _tag2.Text = dragon.Data.Tag2 ?? "";
        _powerRating.Text = $"{dragon.GetPowerRating()}";
        _level.Text = $"{dragon.Level}";
        _health.Text = $"{dragon.AdjustedHp}";
        _attack.Text = $"{dragon.AdjustedAttack}";
        _defense.Text = $"{dragon.AdjustedDefense}";
        _maxSpirit.Text = $"{dragon.Data.MaxSpirit}";
        // Written as the raw number, not as a percentage, and with the same decimal point in every
        // language.
        _criticalChance.Text = dragon.CriticalChance.ToString(CultureInfo.InvariantCulture);
    }
}
