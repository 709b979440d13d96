using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The band across the board in which a dragon of the player or a leader shows itself, large, with the name of its ability. A leader comes from the
/// other side.
/// </summary>
public sealed partial class CastBandView : AnimatedEffectView
{
    /// <summary>How much larger than drawn the dragon is in the band.</summary>
    public const float FigureScale = 1.2f;

    [Authored] private Puppet _figure;
    [Authored] private AnimationController _pose;

    /// <summary>Flies ahead of an ability that strikes somebody.</summary>
    [Authored] private Picture _shot;

    /// <summary>Flies there instead when the ability only helps its own team.</summary>
    [Authored] private BattleEffectIcon _aid;

    /// <summary>The one that the caster's card or plate shows.</summary>
    [Authored] private DeedSign _ability;

    public void Show(BattleDragonModel caster)
    {
        _ability.Show(caster);
        var side = new Vector3(caster.IsPlayer ? 1 : -1, 1, 1);
        Transform.LocalScale = Text!.Transform.LocalScale = _aid.Transform.LocalScale = _ability.Transform.LocalScale = side;
        _figure.Model = BattleDragon.FindPuppet(caster.Data);
        _figure.Hat = LeadersHat.Find(caster.Data);
        _figure.GetComponent<Animator>()!.Controller = _pose;
        Text.Text = LocalizationUtils.GetAbilityTitle(caster.Ability.AbilityId);
        var aid = FindAid(caster.Ability);
        _shot.Enabled = aid is null;
        _aid.GameObject.Active = aid is not null;
        if (aid is { } type)
        {
            _aid.SetupFromBehaviour(type, !caster.IsPlayer);
        }
    }

    /// <summary>What an ability does first for its team, or null when it reaches enemies or the board as well. How long it lasts is no matter.</summary>
    private static DragonBehaviourType? FindAid(BattleAbility ability) =>
        ability.FirstBehaviour is DragonBehaviourModel { LogicType: var first }
        && ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).All(static it => it is EffectBehaviourModel || (it is DragonBehaviourModel { LogicType: var type } && !type.IsHostile()))
            ? first
            : null;
}
