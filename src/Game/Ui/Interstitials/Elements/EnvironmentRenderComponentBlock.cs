/*
 * Stands a dragon's model on an anchor and tints the backdrop from the palette of its class. Show
 * clears the block, looks the dragon up and, if there is one, sets the colours and starts the
 * load. LoadDragonModel fetches the assets, OnDragonLoaded then the idle animation, and
 * OnDragonAndAnimLoaded places the model. The promises and routines are kept in fields, so that
 * ResetState can stop what is still under way.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The featured dragon at its last rank, idling in a light of the colours of its class.</summary>
public sealed partial class EnvironmentRenderComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private ObjectComponentBlock _loadingSpinner;
    [Authored] private RectTransform _dragonAnchor;

    /// <summary>How far there is room for the dragon to either side, and above its feet.</summary>
    [Authored] private Vector2 _room;
    [Authored] private Picture _rays;
    [Authored] private Picture _fineRays;
    [Authored] private Picture _glowImage;
    [Authored] private Picture _horizontalFlare;
    [Authored] private Particles _sparks;
    [Authored] private Picture _ground;
    [Authored] private Picture _patternBg;

    /// <summary>
    /// The eases of the latest EaseBackground, kept only to be stopped.
    /// </summary>
    private readonly List<Routine?> _easingRoutines = [];
    private PromiseBase? _loadingPromise;
    private PromiseBase? _animPromise;

    public void Show(InterstitialElementInfo info)
    {
        // Cancels the load of an earlier dragon first, which could otherwise still put its model
        // on the anchor beside the new one.
        ResetState();
        Show();
        if (DragonDatabase.Get().GetDragonById(info.EventData.DragonId) is { } dragon)
        {
            EaseBackground(AnimationCurve.Line, dragon.ClassType, time: 0, doOnlyOnce: true);
            LoadDragonModel(dragon);
        }
    }

    /// <param name="time">Seconds.</param>
    /// <param name="doOnlyOnce">Takes the colours at once.</param>
    public void EaseBackground(AnimationCurve curve, DragonClass dragonClass, float time, bool doOnlyOnce)
    {
        // Two eases on the same picture would both write its colour.
        StopEasing();
        var palette = Swatches.DragonClasses.GetPalette(dragonClass);
        Ease(_rays, "Gacha_Rays_Slot1");
        Ease(_fineRays, "Gacha_Rays_Slot3");
        Ease(_glowImage, "Gacha_Glow");
        Ease(_horizontalFlare, "Gacha_Flare");
        Ease(_ground, "Gacha_Bg");
        Ease(_patternBg, "Gacha_Bg");
        Ease(_sparks, "Gacha_Flare");

        // Starts from the colour the target has now, so a call in the middle of an ease goes on
        // from there without a jump.
        void Ease(Graphic target, string swatch) =>
            _easingRoutines.Add(RuntimeHook.StartRoutine(ColorUtil.EaseWithCurve(target, target.Color, palette.GetSwatch(swatch), curve, time, doOnlyOnce)));
    }

    public override void ResetState()
    {
        _loadingSpinner.HideAndReset();
        _loadingPromise?.Cancel();
        _animPromise?.Cancel();
        (_loadingPromise, _animPromise) = (null, null);
        StopEasing();
        _dragonAnchor.DestroyChildren();
    }

    private void StopEasing()
    {
        _easingRoutines.ForEach(RuntimeHook.StopRoutine);
        _easingRoutines.Clear();
    }

    private void LoadDragonModel(DragonData dragonData)
    {
        _loadingSpinner.Show();
        // On failure only the spinner goes: the anchor stays empty and the light keeps the colours
        // of the class.
        _loadingPromise = DragonAssetUtility.LoadDragon(dragonData.Id!, dragonData.GetForm(dragonData.MaxTier), DragonAssetUtility.Context.Interstitial)
            .AddFulfilled(OnDragonLoaded)
            .AddFailed(_ => _loadingSpinner.Hide());
    }

    /// <summary>A dragon whose motion can't be had is shown standing still.</summary>
    private void OnDragonLoaded(LoadedDragonAssets loaded)
    {
        // Load may return null, which leaves _animPromise null and has the model placed at once
        // below. Otherwise the model waits for the clips, and is placed with or without them.
        _animPromise = AssetDatabase.GetDragon(loaded.Id)!.GachaIdleAnimation.Load()?
            .AddFulfilled(clips => StandingDragon.Animate(OnDragonAndAnimLoaded(loaded), clips))
            .AddFailed(_ => OnDragonAndAnimLoaded(loaded));
        if (_animPromise == null)
        {
            OnDragonAndAnimLoaded(loaded);
        }
    }

    /// <summary>
    /// Hands back the placed object, because the animated path needs it to play the clips on.
    /// </summary>
    private GameObject OnDragonAndAnimLoaded(LoadedDragonAssets loaded)
    {
        _loadingSpinner.HideAndReset();
        return StandingDragon.Place(loaded, _dragonAnchor, _room);
    }
}
