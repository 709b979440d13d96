using System.Globalization;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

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
        _effectIcon.SetupFromBehaviour(type, effect.DragonRecipient is { IsPlayer: false });
        _effectText.Text = Describe(effect, type) ?? "";
        _durationBlock.Active = !effect.Model.IsInfinite && effect.Model.NbTicksRemaining > 0;
        _durationText.Text = effect.Model.NbTicksRemaining.ToString(CultureInfo.InvariantCulture);
        Show();
    }

    /// <summary>No effect keeps a shield: it lasts until damage has used it up.</summary>
    public void ShowShield(int amount, bool isOnEnemy)
    {
        _effectIcon.SetupFromBehaviour(DragonBehaviourType.Endurance, isOnEnemy);
        _effectText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue("battle_preview_shield"), Numbers.Write(amount));
        _durationBlock.Active = false;
        Show();
    }

    public override void ResetState() => _effectText.Text = "";

    /// <summary>A stun keeps enemies from acting. The player's own dragons it only leaves open to critical hits.</summary>
    private static string? Describe(EffectLogic effect, DragonBehaviourType type) =>
        type == DragonBehaviourType.Stun && effect.DragonRecipient is { IsPlayer: true }
            ? LocalizationManager.GetLocalizedValue("ab_stun_ally")
            : LocalizationUtils.GetDragonBehaviourTypeInfo(type) ?? LocalizationUtils.GetLingeringStatusEffectInfo(effect.Model);
}
