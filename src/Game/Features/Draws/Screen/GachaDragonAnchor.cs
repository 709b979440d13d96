using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A dragon on a stage, whole and at its last rank. A spinner stands in for it until it is loaded.</summary>
public sealed partial class GachaDragonAnchor : Component
{
    [Authored] private RectTransform _dragonAnchor;
    [Authored] private GameObject _spinner;

    /// <summary>How far there is room for it to either side, and upward.</summary>
    [Authored] private Vector2 _room;

    private PromiseBase? _loadPromise;
    private AnimationPlayer? _motion;

    public DragonData DragonData { get; private set; } = null!;

    public void LoadDragon(DragonData dragon)
    {
        CancelLoad();
        _dragonAnchor.DestroyChildren();
        DragonData = dragon;
        _spinner.Active = true;
        _motion = null;
        _loadPromise = DragonAssetUtility.LoadDragon(dragon.Id!, dragon.GetForm(dragon.MaxTier), DragonAssetUtility.Context.Gacha).AddFulfilled(OnLoaded);
    }

    public void CancelLoad() => _loadPromise?.Cancel();

    protected override void OnEnabled() => _motion?.Play(StandingDragon.Idle);

    protected override void OnDestroyed() => CancelLoad();

    private void OnLoaded(LoadedDragonAssets loaded)
    {
        var dragon = StandingDragon.Place(loaded, _dragonAnchor, _room);
        _spinner.Active = false;
        AssetDatabase.GetDragon(loaded.Id)!.GachaIdleAnimation.Load()?.AddFulfilled(clips =>
        {
            if (dragon.IsAlive)
            {
                _motion = StandingDragon.Animate(dragon, clips);
            }
        });
    }
}
