/*
 * Loads a dragon's figure, stands it on the anchor that the environment gives for its form, and
 * ticks its blinks and idle breaks. Show starts a load and InstantiateDragon completes it. For
 * growth, one event loads the new form into _grown and a later one swaps it in and resumes the
 * animation part-way. These events arrive only once RegisterEvents has connected them.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static Kelvar.NurturingConfig;

namespace Kelvar;

/// <summary>Puts the dragon of the care screen into its scene, keeps it lively, and swaps it when it has grown.</summary>
public sealed partial class NurturingStage : Component
{
    /// <summary>The new form begins a little after the event, so that it doesn't reach it again.</summary>
    private const float RankUpOffset = 1.06f;

    /// <summary>All drawings fill their frame, and a dragon grows beyond its wings.</summary>
    private const float SizeOfYoung = 0.88f;

    private const float SecondsToGrow = 0.8f;

    private readonly Material _flash = new("Flash");

    [Authored] private NurturingConfig _config;
    [Authored] private NurturingCustomMfx _customMfx;
    [Authored] private GameObject _spinner;

    /// <summary>
    /// Set as soon as a load begins, so it can name a dragon whose figure doesn't exist yet.
    /// </summary>
    private (string Id, DragonForm Form)? _shown;
    /// <summary>
    /// The loaded next form, waiting for the swap. ClearCurrentDragon empties it along with the
    /// figure.
    /// </summary>
    private (LoadedDragonAssets Assets, DragonForm Form)? _grown;
    private AnimationTicker[] _animationTickers = [];

    /// <summary>None while it is loaded.</summary>
    public Animator? Dragon { get; private set; }

    /// <inheritdoc cref="Dragon"/>
    public Puppet? Figure { get; private set; }

    public NurturingEnvironmentView? Environment => ApplicationFacade.GetModel<KelvarNavigationModel>().NurturingScene?.Environment;

    private static NurturingEventBus Events => ApplicationFacade.GetEventBus<NurturingEventBus>();

    public void RegisterEvents(BusConnections connections)
    {
        connections.Connect(Events.AnimationsBus.LevelUpEvolve, OnEvolveTrigger);
        connections.Connect(Events.AnimationsBus.RankUpEvolve, OnEvolveTrigger);
        connections.Connect(Events.LoadNewTierModel, OnLoadNewTierModel);
        connections.Connect(Events.SwapDragonModels, OnSwapDragonModels);
    }

    public void Show(PlayerDragonData dragon)
    {
        var wanted = (dragon.Id, Form: dragon.Data!.GetForm(dragon.Tier));
        // Compares id and form, not tier: a new tier within the same form keeps the figure, and a
        // load already running isn't started twice.
        if (_shown == wanted)
        {
            return;
        }

        // Has to precede the next line, because it also clears _shown.
        ClearCurrentDragon();
        (_shown, _spinner.Active) = (wanted, true);
        Environment?.Dress(dragon.Data!.ClassType);
        Environment?.EnablePreset(wanted.Form);
        Load(wanted.Id, wanted.Form).AddFulfilled(loaded =>
        {
            // The load may finish after the stage is gone or another dragon is wanted; its result
            // is then dropped.
            if (this.IsAlive && _shown == wanted)
            {
                InstantiateDragon(loaded, wanted.Id, wanted.Form);
            }
        });
    }

    public void ClearCurrentDragon()
    {
        Figure?.GameObject.Destroy();
        Figure = null;
        Dragon = null;
        _shown = null;
        _grown = null;
    }

    /// <param name="share">From its own colours at 0 to white at 1.</param>
    public void SetFlash(float share)
    {
        _flash.SetFloat(Material.Flash, share);
        // Applies to the present figure only. One that is swapped in gets the material with the
        // next call.
        Figure?.Material = share > 0 ? _flash : null;
    }

    protected override void OnFrame()
    {
        // Limited to the idle state, so that the tickers don't set a blink or idle break during
        // petting or a growth sequence.
        if (Dragon?.Timeline.GetState().Name == IdleState)
        {
            Array.ForEach(_animationTickers, static ticker => ticker.Tick());
        }
    }

    private static AssetPromise<LoadedDragonAssets> Load(string dragonId, DragonForm form) => DragonAssetUtility.LoadDragon(dragonId, form, DragonAssetUtility.Context.Nurturing);

    private void InstantiateDragon(LoadedDragonAssets loaded, string dragonId, DragonForm form)
    {
        // Removes the old figure and empties _shown and _grown, so callers must have taken what
        // they need out of these fields. If there is no environment, _shown stays empty and a
        // later Show of the same dragon loads again.
        ClearCurrentDragon();
        if (Environment is not { } environment)
        {
            return;
        }

        var place = environment.GetDragonPreset(form).DragonAnchor;
        var figure = loaded.Template.Instantiate(place);
        // Taking over the anchor's pivot makes the scaling below work around the anchor's own
        // point.
        figure.Transform.Pivot = place.Pivot;
        figure.Transform.Stretch();
        SetSize(figure, GetSize(form));
        environment.EnablePreset(form);
        _shown = (dragonId, form);
        _spinner.Active = false;
        Figure = figure.GetComponent<Puppet>()!;
        Figure.HasFineWings = true;
        Dragon = figure.GetOrAddComponent<Animator>();
        Dragon.Controller = loaded.Controller;
        // The sound component does nothing until Setup has given it the animator and the tier.
        figure.AddComponent<PlayNurturingSound>().Setup(Dragon, AssetDatabase.GetDragon(dragonId)!.GetDragonTier(form));
        _customMfx.LoadTemplateFor(dragonId, Dragon);
        _animationTickers = [new(Dragon, DragonBlinkParam, _config.BlinkInterval), new(Dragon, DragonIdleBreakParam, _config.IdleBreakInterval)];
    }

    private static float GetSize(DragonForm form) => form == DragonForm.ShortWing ? SizeOfYoung : 1;

    private static void SetSize(GameObject figure, float size) => figure.Transform.LocalScale = new Vector3(size, size, 1);

    /// <summary>Begins at the size of the form before. The last form is as large as that, and would seem to shrink first.</summary>
    private static IEnumerator Grow(GameObject figure, DragonForm form)
    {
        // A form of size 1 grows from 0.88 to 1, ShortWing from 0.88 * 0.88 = 0.774 to 0.88.
        // OutBack runs past the end value before it settles. The figure is checked each frame,
        // since it can be replaced or cleared meanwhile.
        for (var time = 0f; time < SecondsToGrow && figure.IsAlive; time += FrameTime.DeltaTime)
        {
            SetSize(figure, GetSize(form) * float.Lerp(SizeOfYoung, 1, Easing.Apply(Ease.OutBack, time / SecondsToGrow)));
            yield return null;
        }

        // The loop stops without having drawn the exact end, so the final size is set here.
        if (figure.IsAlive)
        {
            SetSize(figure, GetSize(form));
        }
    }

    private void OnEvolveTrigger() => Dragon?.SetTrigger(EvolveDragonParam);

    /// <summary>When the new form can't be loaded, the old one plays the sequence to its end.</summary>
    private void OnLoadNewTierModel(string dragonId, DragonForm form)
    {
        var loading = Load(dragonId, form);
        // Completion is announced on failure too, so that whoever waits for it can go on; _grown
        // is left untouched.
        loading.AddFailed(static _ => Events.NewTierModelLoadingComplete.Invoke());
        loading.AddFulfilled(loaded =>
        {
            // Stored before the announcement, because a listener may ask for the swap at once.
            _grown = (loaded, form);
            Events.NewTierModelLoadingComplete.Invoke();
        });
    }

    private void OnSwapDragonModels(string animState, string animEvent)
    {
        // Without a loaded form the old figure stays, and the animation below plays on it.
        if (_grown is var (assets, form) && _shown is var (dragonId, _))
        {
            InstantiateDragon(assets, dragonId, form);
            if (form != DragonForm.GorrumWing && Figure is { } figure)
            {
                StartRoutine(Grow(figure.GameObject, form));
            }
        }

        if (Dragon?.Controller?.Layers[0].States.FirstOrDefault(state => state.Name == animState) is { } leap)
        {
            // Play takes a share of the state's length. An event at 0.5 in a state of length 2
            // gives 0.5 * 1.06 / 2 = 0.265. If the state lacks the event, it plays from its
            // beginning.
            Dragon.Play(animState, 0, (leap.Events.FirstOrDefault(reached => reached.Name == animEvent)?.Time ?? 0) * RankUpOffset / leap.Duration);
        }
    }
}
