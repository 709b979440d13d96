/*
 * Spawns both dragons when the scene is created and keeps them in _player and _enemy, which the
 * other methods read. ReloadDragon replaces one of them through Spawn, and LaunchEffect reads a
 * side's settings afresh at each call. Where a model could not be loaded the field stays null, and
 * calls for that dragon do nothing.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.VFXTool;

/// <summary>A scene in which two dragons launch the effects of abilities at each other, without a battle.</summary>
public sealed partial class GameController : Component
{
    [Authored] private RectTransform _dragons;

    private Dragon? _player;
    private Dragon? _enemy;

    [Authored]
    public Player Dragon1 { get; set; }

    [Authored]
    public Player Dragon2 { get; set; }

    /// <summary>The effects that don't hurt.</summary>
    [Authored]
    public List<AbilityVfxAssets> NonHitVfxs { get; set; } = [];

    public Dragon? GetDragon(Target team) => team == Target.Player ? _player : _enemy;

    public void ReloadDragon(bool isPlayer)
    {
        // A ref to the field itself, so that the assignment below replaces the stored dragon and
        // not a local copy.
        ref var dragon = ref isPlayer ? ref _player : ref _enemy;
        dragon?.GameObject.Destroy();
        dragon = Spawn(isPlayer ? Dragon1 : Dragon2);
    }

    public void LaunchEffect(bool isPlayer)
    {
        // The side's own TargetDragon decides who is hit, so a dragon can also aim at itself.
        var (side, dragon) = isPlayer ? (Dragon1, _player) : (Dragon2, _enemy);
        dragon?.LaunchAbility(
            side.PlayerBattleVfxAsset,
            GetDragon(side.TargetDragon),
            side.PlayerCastAnimation,
            playHitAnim: !NonHitVfxs.Contains(side.PlayerBattleVfxAsset),
            instant: side.PlayerAbilityForm == AbilityAnimationType.TargetInstantVfx);
    }

    public void RemoveAllEffects(Target team) => GetDragon(team)?.RemoveAllEffects();

    protected override void OnCreated()
    {
        ReloadDragon(isPlayer: true);
        ReloadDragon(isPlayer: false);
    }

    private Dragon? Spawn(Player side)
    {
        var art = side.PlayerDragonAsset;
        // The cast carries only the number over: BroadWing becomes the DragonForm with value 2.
        if (art.GetDragonTier((DragonForm)side.PlayerDragonTier).Model3DHr.LoadSync()?.Instantiate(_dragons) is not { } model)
        {
            return null;
        }

        var place = side.PlayerMiddlePos;
        model.Transform.Position = place.Position;
        model.Transform.Rotation = place.Rotation;
        model.Transform.LocalScale = place.LocalScale;
        model.GetOrAddComponent<Animator>().Controller = art.BattleAnimController.LoadSync();
        model.GetOrAddComponent<DragonBones>();
        return model.AddComponent<Dragon>();
    }
}
