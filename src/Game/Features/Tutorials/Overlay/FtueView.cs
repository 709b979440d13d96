using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Shows a step of a tutorial over the current screen. When the player has read it or tapped where it points, it asks for the step's end,
/// waits for the server, leaves, and passes the tap on.
/// </summary>
public sealed partial class FtueView : NavigationView
{
    private const float FadeSeconds = 0.14f;

    private readonly BusConnections _connections = new();

    [Authored] private Canvas _sorting;
    [Authored] private RectTransform _content;
    [Authored] private CanvasGroup _fading;
    [Authored] private TutorialCanvas _notchCanvasTemplate;
    [Authored] private TutorialCanvas _canvasTemplate;
    [Authored] private TutorialDarkHole _darkHoleTemplate;
    [Authored] private TutorialDarkHole _stretchedDarkHoleTemplate;
    [Authored] private TutorialLargeDialog _largeDialogTemplate;
    [Authored] private TutorialSmallDialog _smallDialogTemplate;

    /// <summary>For a battle that goes on below it.</summary>
    [Authored] private TutorialSmallDialog _remarkTemplate;
    [Authored] private TutorialBattleDarkHole _battleDarkHoleTemplate;
    [Authored] private TutorialInstructions _instructionsTemplate;
    [Authored] private GameObject _inputBlocker;

    /// <summary>
    /// Seconds in which a new step takes no tap: what it points at may still be sliding in, and nobody has read it yet. Who has clicked that
    /// by himself is heard afterwards.
    /// </summary>
    [Authored] private float _deafTime = 0.45f;

    private TutorialCanvas? _canvas;
    private TutorialSmallDialog? _smallDialog;
    private TutorialDarkHole? _hole;
    private Action? _endTutorialStepView;
    private float _deafFor;
    private bool _waitsForScreen;
    private bool _fadesAway;

    /// <summary>None while no hand is shown.</summary>
    public TutorialDarkHole? Pointing => _hole is { IsAlive: true, VisibleArrow: true } ? _hole : null;

    public override bool FullyOccludes => false;

    public override bool TakesFocus => false;

    private static TutorialsEventBus Events => ApplicationFacade.GetEventBus<TutorialsEventBus>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static bool IsScreenComing => ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade is { Glides: true };

    public override IEnumerator OnEnterView()
    {
        _inputBlocker.Active = true;
        _deafFor = float.PositiveInfinity;
        _endTutorialStepView = null;
        (_waitsForScreen, _fadesAway) = (false, false);
        (_fading.Alpha, _fading.CatchesPointer) = (1, true);
        _connections.Connect(Events.FtueViewLoaded, OnFtueViewLoaded);
        _connections.Connect(Events.CloseFtueView, Close);
        _connections.Connect(Events.SetViewVisibility, SetViewVisibility);
        _connections.Connect(Events.ReadyToEndStepView, EndView);
        _connections.Connect(Events.LookedAround, () => _smallDialog?.OnLookedAround());
        return End();
    }

    public override IEnumerator OnLeaveView()
    {
        _connections.Dispose();
        if (_fadesAway)
        {
            return FadeAway();
        }

        DestroyContent();
        return End();
    }

    /// <summary>A remark leaves the screen below it in the player's hands, with the button that leads back or pauses a battle.</summary>
    public override void OnBackOut() => ApplicationFacade.GetModel<KelvarNavigationModel>().ViewStack.FirstOrDefault(view => view != this)?.OnBackOut();

    protected override void OnFrame()
    {
        if (_waitsForScreen && !IsScreenComing)
        {
            ShowStep();
        }

        var wasDeaf = _inputBlocker.Active;
        _inputBlocker.Active = (_deafFor -= FrameTime.DeltaTime) > 0;
        if (wasDeaf && !_inputBlocker.Active && _hole is { } hole && PressGuard.Take(TutorialCover.FindBelow(hole.Middle)))
        {
            hole.OnMainHoleButtonPressed();
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private static DialogueData? DialogueOf(TutorialStepInfo step) => DialoguesDatabase.Get().GetDialogueById(step.DialogInfo?.DialogId);

    /// <summary>It is said in a battle that goes on.</summary>
    private static bool IsRemark(TutorialStepInfo step) => step.EndTrigger?.Type == TutorialEndTriggerType.GridAction;

    private static void PropagateInput(Vector2 position)
    {
        Events.ProcessInput.Invoke();
        Tutorials.HoldsBars = false;
        RuntimeHook.ExecuteNextFrame(static () => Tutorials.HoldsBars = Tutorials.IsLeading());

        var (pointer, under) = (Stage.Current.Pointer, new List<GameObject>());
        pointer.FindAt(position, under);
        foreach (var element in under)
        {
            if (pointer.Tap(element.GetComponent<TutorialButtonIdentifier>()?.TutorialButton.GameObject ?? element))
            {
                return;
            }
        }
    }

    /// <summary>The player has gone on already, such as with his move in a battle, and the light comes back meanwhile.</summary>
    private IEnumerator FadeAway()
    {
        (_hole, _deafFor, _fading.CatchesPointer) = (null, 0, false);
        for (var left = FadeSeconds; left > 0; left -= FrameTime.SteadyDeltaTime)
        {
            _fading.Alpha = left / FadeSeconds;
            yield return null;
        }

        DestroyContent();
    }

    private void SetViewVisibility(bool visible) => GameObject.Active = visible;

    private void DestroyContent()
    {
        _canvas?.GameObject.Destroy();
        (_canvas, _smallDialog, _hole) = (null, null, null);
    }

    /// <summary>Words about a screen that is still sliding in would lie on the last one. Until then no tap goes through.</summary>
    private void OnFtueViewLoaded()
    {
        DestroyContent();
        if (IsScreenComing)
        {
            (_waitsForScreen, _deafFor) = (true, float.PositiveInfinity);
        }
        else
        {
            ShowStep();
        }
    }

    private void ShowStep()
    {
        _waitsForScreen = false;
        if (Tutorials.GetCurrentTutorialStep() is not { } step)
        {
            Close();
            return;
        }

        _sorting.SortingLayer = TutorialShield.LayerOf(step);
        _canvas = (step.ActivateNotchOffset ? _notchCanvasTemplate : _canvasTemplate).Instantiate(_content);

        // The board is at rest by now. A mask lets through only the move that it asks for, and words that stay until the next move take no tap from it.
        _deafFor = step.StepType == TutorialStepType.BattleForcedFlow || IsRemark(step) ? 0 : _deafTime;
        var parent = _canvas.Parent;
        switch (step.StepType)
        {
            case TutorialStepType.Dialog:
                _largeDialogTemplate.Instantiate(parent).Show(DialogueOf(step)!, CloseDialog);
                break;
            case TutorialStepType.MiniDialog:
                var dialog = CreateSmallDialog(step, parent, withForcedFlow: false);
                dialog.Show(DialogueOf(step)!, dialog.WaitsForDeed ? null : CloseRemark);
                break;
            case TutorialStepType.ForcedFlow:
                CreateDarkHole(step, parent).OnEndForcedFlowCallback = CloseForcedFlow;
                break;
            case TutorialStepType.MiniDialogAndForcedFlow:
                CreateDarkHole(step, parent).OnEndForcedFlowCallback = CloseMiniDialogForcedFlow;
                _hole!.Words = CreateSmallDialog(step, parent, withForcedFlow: true);
                _hole.Words.Show(DialogueOf(step)!, null);
                break;
            case TutorialStepType.BattleForcedFlow:
                _battleDarkHoleTemplate.Instantiate(parent).Tiles = step.BattleForcedFlowInfo!.TutorialTiles!;
                if (DialogueOf(step) is { } instructions)
                {
                    _instructionsTemplate.Instantiate(parent).DialogData = instructions;
                }

                break;
        }
    }

    private TutorialSmallDialog CreateSmallDialog(TutorialStepInfo step, RectTransform parent, bool withForcedFlow)
    {
        var goesOn = IsRemark(step);
        var dialog = _smallDialog = (goesOn ? _remarkTemplate : _smallDialogTemplate).Instantiate(parent);
        dialog.Place(step.DialogInfo!);
        (dialog.WithForcedFlow, dialog.ShowDarkBackground) = (withForcedFlow, !withForcedFlow && step.DialogInfo!.ShowDarkBackground);
        dialog.WaitsForDeed = goesOn;
        return dialog;
    }

    private TutorialDarkHole CreateDarkHole(TutorialStepInfo step, RectTransform parent)
    {
        _hole = (step.ForcedFlowInfo!.UseStretchTemplate ? _stretchedDarkHoleTemplate : _darkHoleTemplate).Instantiate(parent);
        _hole.Place(step);
        return _hole;
    }

    /// <summary>Who has had his say fades away. Where a tap goes on to a button, its own answer follows at once.</summary>
    private void CloseDialog()
    {
        RequestEnd(Events.ProcessInput.Invoke, leaving: static () => ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade?.Begin());
    }

    /// <summary>It asks for nothing, and who taps beside the bubble may have meant what he hit.</summary>
    private void CloseRemark()
    {
        var place = Stage.Current.Pointer.Position;
        if (!_smallDialog!.Covers(place) && TapBelow.FindAim(place, this) != null)
        {
            CloseForcedFlow(place);
        }
        else
        {
            CloseDialog();
        }
    }

    private void CloseForcedFlow(Vector2 position) => RequestEnd(() => PropagateInput(position));

    /// <summary>The hole waits until the player has read all that there is.</summary>
    private void CloseMiniDialogForcedFlow(Vector2 position)
    {
        if (_smallDialog!.HasReachedEnd)
        {
            CloseForcedFlow(position);
        }
    }

    private void RequestEnd(Action afterwards, Action? leaving = null)
    {
        if (_endTutorialStepView == null)
        {
            _endTutorialStepView = () =>
            {
                leaving?.Invoke();
                Remove(afterwards);
            };
            Events.RequestEndStep.Invoke();
        }
    }

    private void Close() => Remove(then: null);

    private void EndView() => _endTutorialStepView?.Invoke();

    /// <summary>From here on it hears nothing more, so that it leaves once.</summary>
    private void Remove(Action? then)
    {
        _connections.Dispose();
        (_waitsForScreen, _fadesAway) = (false, then == null);
        ApplicationFacade.GetManager<KelvarNavigationManager>().RemoveView<FtueView>().AddFulfilled(_ => then?.Invoke());
    }
}
