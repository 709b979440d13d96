using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One line about an effect that is at work on a dragon: its icon, what it does, and for how many more turns.</summary>
public sealed partial class StatusEffectComponentBlock : ComponentBlockBase
{
    [Authored] private BattleEffectIcon _effectIcon;
    [Authored] private Label _effectText;
    [Authored] private GameObject _durationBlock;
    [Authored] private Label _durationText;

    public void ShowEffect(EffectLogic effect)
    {
        var type = effect.GetBehaviours(filterLocked: true).OfType<DragonBehaviourLogic>().First().Model.LogicType;
        _effectIcon.SetupFromBehaviour(type);
        _effectText.Text = LocalizationUtils.GetDragonBehaviourTypeInfo(type) ?? LocalizationUtils.GetLingeringStatusEffectInfo(effect.Model) ?? "";
        _durationBlock.Active = !effect.Model.IsInfinite && effect.Model.NbTicksRemaining > 0;
        _durationText.Text = effect.Model.NbTicksRemaining.ToString(CultureInfo.InvariantCulture);
        Show();
    }

    public override void ResetState() => _effectText.Text = "";
}
