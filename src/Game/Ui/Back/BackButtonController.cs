/*
 * Turns a press of the back key into one action. Update checks that the key may be used, starts a
 * short pause, gathers what is on screen into the model's Parameters, asks the model for an action
 * and has Do carry it out. The quit popup is made on first need and kept, and its state is shared
 * with the model through QuitPopupActive.
 */
using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Answers the back key, which is Escape on a keyboard.</summary>
public sealed class BackButtonController : IController
{
    private const float Pause = 0.3f;

    private readonly BackButtonModel _backButtonModel = ApplicationFacade.GetModel<BackButtonModel>();
    private readonly KelvarNavigationManager _navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
    private readonly TutorialsModel _tutorialsModel = ApplicationFacade.GetModel<TutorialsModel>();
    private readonly LocalizationLoader _localizationLoader = ApplicationFacade.GetManager<LocalizationLoader>();
    private QuitPopupHandler? _quitPopup;

    public void Update()
    {
        // The key is tested first, so the other checks run just in frames with a press. A refused
        // press is dropped, not kept for later.
        if (!Stage.Current.Keyboard.BackWentDown || !_backButtonModel.CanUseBackButton() || !_localizationLoader.IsLocalizationLoaded())
        {
            return;
        }

        RuntimeHook.StartRoutine(EnableBackButton());
        // GetAction takes no arguments, so the parameters have to be filled before it is called.
        // They are reset after the action, which lets go of the popup and view they refer to.
        SetBackButtonParameters();
        Do(_backButtonModel.GetAction());
        _backButtonModel.Parameters = default;
    }

    public void Dispose()
    {
    }

    /// <summary>What a player opens while a lesson leaves him free, or in one of its battles, closes as ever. So does a screen whose own button is free to close it.</summary>
    private bool IsBesideLesson(KelvarNavigationModel screen) => screen.IsPlayerReading
        ? _tutorialsModel.LetsPlayerFindHisWay() || screen.IsViewLoaded<BattleView>()
        : _tutorialsModel.LetsPlayerFindHisWay() && !_tutorialsModel.HoldsBars;

    /// <summary>
    /// A lesson counts as active when it is leading and IsBesideLesson finds no freedom for this
    /// screen. A loaded battle gives that freedom just while the player is reading.
    /// </summary>
    private void SetBackButtonParameters()
    {
        var model = _navigation.Model;
        // The last argument adds one to the queue's length for a lingering blur, so two queued
        // steps and a blur make 3. HasJustCome looks at the topmost message, or else the current
        // popup, and is false when it has no PopupSurroundings.
        _backButtonModel.Parameters = new BackButtonParameters(
            model.CurrentPopup,
            model.CurrentView,
            IsHomeViewLoaded: model.IsViewCached<HomeView>(),
            TutorialActive: _tutorialsModel.IsLeading() && !IsBesideLesson(model),
            LoadingScreenActive: model.LoadingView is { GameObject.ActiveInHierarchy: true },
            TooltipVisible: model.IsToolTipDisplayed(),
            DownloadBundleVisible: model.DownloadBundleView != null,
            WebViewVisible: model.OutsideScreen != null,
            MessageVisible: CorePopup.Topmost is not (null or OutsideScreen or DownloadBundlePopupHandler),
            HasJustCome: ((Component?)CorePopup.Topmost ?? model.CurrentPopup)?.GetComponentInChildren<PopupSurroundings>() is { CanHaveBeenRead: false },
            model.NavigationQueue.Count + (model.PopupBlur is { IsLingering: true } ? 1 : 0));
    }

    private void Do(BackButtonAction action)
    {
        switch (action)
        {
            case BackButtonAction.ExitQuitPopup:
                // The popup exists just after ShowQuitPopup has run, so the model must not choose
                // this action earlier.
                _quitPopup!.OnStay();
                break;
            case BackButtonAction.ShowQuitPopup:
                ShowQuitPopup();
                break;
            case BackButtonAction.AnswerMessage:
                // Relies on the model choosing this when a message is on top; Topmost is read
                // again here and must not be null.
                CorePopup.Topmost!.OnBackOut();
                break;
            case BackButtonAction.ExitWebview:
                _navigation.Model.OutsideScreen!.Close();
                break;
            case BackButtonAction.ExitTooltip:
                _navigation.Model.TooltipView!.OnHideTooltip();
                break;
            case BackButtonAction.ExitPopup:
                _navigation.BackOutPopup();
                break;
            case BackButtonAction.ExitView:
                _navigation.BackOutView();
                break;
            case BackButtonAction.TransitionToHomeView or BackButtonAction.GoToHomeView:
                _navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true);
                break;
            // The press is used up without effect, though the pause still runs.
            case BackButtonAction.Wait:
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(action), action, "The back key can't do that.");
        }
    }

    private void ShowQuitPopup()
    {
        // Made inactive, so that the stay action and the model's flag are set before it is first
        // seen.
        _quitPopup ??= Templates.Get<QuitPopupHandler>(nameof(QuitPopupHandler)).Instantiate(_navigation.Model.ErrorPopupRoot, active: false);
        _quitPopup.OnStayAction = OnQuitPopupExit;
        _backButtonModel.QuitPopupActive = true;
        _quitPopup.Show();
    }

    private void OnQuitPopupExit() => _backButtonModel.QuitPopupActive = false;

    private IEnumerator EnableBackButton()
    {
        // The wait is in real time, so a slowed or halted game clock doesn't lengthen it. If the
        // routine were stopped before its end, the key would stay off.
        _backButtonModel.BackButtonActive = false;
        yield return new WaitForSecondsRealtime(Pause);
        _backButtonModel.BackButtonActive = true;
    }
}
