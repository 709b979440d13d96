using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A dragon on a stage, at its last rank. A spinner stands in for it until it is loaded.</summary>
public sealed partial class GachaDragonAnchor : Component
{
    private const string Idle = "idle";

    [Authored] private RectTransform _dragonAnchor;
    [Authored] private GameObject _spinner;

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

    protected override void OnEnabled() => _motion?.Play(Idle);

    protected override void OnDestroyed() => CancelLoad();

    private void OnLoaded(LoadedDragonAssets loaded)
    {
        var assets = AssetDatabase.GetDragon(loaded.Id)!;
        var dragon = loaded.Template.Instantiate(_dragonAnchor, active: true);
        dragon.Transform.Stretch();
        (dragon.Transform.LocalScale, _spinner.Active) = (assets.GachaScale, false);
        assets.GachaIdleAnimation.Load()?.AddFulfilled(clips =>
        {
            if (dragon.IsAlive)
            {
                _motion = dragon.GetOrAddComponent<AnimationPlayer>();
                _motion.Animation = clips;
                _motion.Play(Idle);
            }
        });
    }
}
