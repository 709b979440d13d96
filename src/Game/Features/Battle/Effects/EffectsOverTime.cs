/*
 * Keeps one pooled effect for each pairing of a dragon and a look, and moves those that belong at
 * the head along with it. Show brings a dragon's marks in line with a full list of types, adding
 * and removing, while the public RegisterEffectOverTimeVfx only adds. Both end in the private
 * methods, which keep the shared dictionary in step with the pools.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lets the dragons wear the marks of the effects that are on them, such as the stars of a stun.</summary>
public sealed partial class EffectsOverTime : Component
{
    [Authored] private BattleProjectilesLayer _layer;
    [Authored] private List<EffectOverTimeVfx> _looks = [];
    [Authored] private RectTransform _behindEnemies;
    [Authored] private RectTransform _overCards;

    /// <summary>
    /// An entry lasts from Take to Return. Types that share a look share its single effect.
    /// </summary>
    private readonly Dictionary<(BattleDragon Dragon, EffectOverTimeVfx Look), AnimatedEffectView> _effectsOverTimeVfx = [];

    public void Prepare() => _looks.ForEach(look => _layer.Pools.Prepare(look.Vfx));

    /// <summary>The dragon wears the marks of these, and no others.</summary>
    public void Show(BattleDragon dragon, IReadOnlyList<DragonBehaviourType> types)
    {
        foreach (var look in _looks)
        {
            if (types.Any(look.Types.Contains))
            {
                RegisterEffectOverTimeVfx(look, dragon);
            }
            else
            {
                RemoveEffectOverTimeVfx(look, dragon);
            }
        }
    }

    /// <summary>A dragon that was struck wears the mark of what stays on it from that moment.</summary>
    public void RegisterEffectOverTimeVfx(DragonBehaviourLogic behaviour, BattleDragon dragon)
    {
        // Find stops at the first look that lists the type, whereas Show puts on every look that
        // matches.
        if (!dragon.IsDown && !dragon.Model.Exhausted && _looks.Find(look => look.Types.Contains(behaviour.Model.LogicType)) is { } look)
        {
            RegisterEffectOverTimeVfx(look, dragon);
        }
    }

    protected override void OnLateFrame()
    {
        foreach (var ((dragon, look), effect) in _effectsOverTimeVfx)
        {
            // Marks at the hit position stay where they were put.
            if (look.AtHead && dragon.IsAlive)
            {
                effect.Transform.Position = dragon.HeadPosition;
            }
        }
    }

    private void RegisterEffectOverTimeVfx(EffectOverTimeVfx look, BattleDragon dragon)
    {
        // A mark already worn is left running, so a repeated call neither restarts it nor takes a
        // second effect from the pool.
        if (!_effectsOverTimeVfx.ContainsKey((dragon, look)) && !(look.IsForEnemies && dragon.Model.IsPlayer))
        {
            var position = look.AtHead ? dragon.HeadPosition : dragon.HitPosition;
            var parent = dragon.Model.IsPlayer ? _overCards : look.IsBehindFigure ? _behindEnemies : null;
            var effect = _effectsOverTimeVfx[(dragon, look)] = _layer.Pools.Take(look.Vfx, position, dragon.EffectScale, parent: parent);
            effect.SetBackLayer(dragon.BackLayer);
        }
    }

    private void RemoveEffectOverTimeVfx(EffectOverTimeVfx look, BattleDragon dragon)
    {
        // Show calls this even for looks the dragon isn't wearing, so the end effect plays only
        // when there was an entry to remove.
        if (_effectsOverTimeVfx.Remove((dragon, look), out var effect))
        {
            _layer.Pools.Return(effect);
            _layer.PlayOnDragon(look.EndVfx, dragon);
        }
    }
}
