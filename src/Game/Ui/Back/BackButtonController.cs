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
    private readonly LocalizationLoader _localizationLoader = ApplicationFacade.GetManager<LocalizationLoader>();
    private QuitPopupHandler? _quitPopup;

    public void Update()
    {
        if (!Stage.Current.Keyboard.BackWentDown || !_backButtonModel.CanUseBackButton() || !_localizationLoader.IsLoaded)
        {
            return;
        }

        RuntimeHook.StartRoutine(EnableBackButton());
        var model = _navigation.Model;
        _backButtonModel.Parameters = new BackButtonParameters(
            model.CurrentPopup,
            model.CurrentView,
            model.LoadingView is { GameObject.ActiveInHierarchy: true },
            model.IsToolTipDisplayed());
        Do(_backButtonModel.GetAction());
        _backButtonModel.Parameters = default;
    }

    public void Dispose()
    {
    }

    private void Do(BackButtonAction action)
    {
        switch (action)
        {
            case BackButtonAction.ExitQuitPopup:
                _quitPopup!.OnStay();
                break;
            case BackButtonAction.ShowQuitPopup:
                ShowQuitPopup();
                break;
            case BackButtonAction.ExitTooltip:
                _navigation.Model.TooltipView!.OnHideTooltip();
                break;
            default:
                _navigation.BackOut();
                break;
        }
    }

    private void ShowQuitPopup()
    {
        _quitPopup ??= Templates.Get<QuitPopupHandler>(nameof(QuitPopupHandler)).Instantiate(_navigation.Model.ErrorPopupRoot, active: false);
        _quitPopup.OnStayAction = () => _backButtonModel.QuitPopupActive = false;
        _backButtonModel.QuitPopupActive = true;
        _quitPopup.Show();
    }

    private IEnumerator EnableBackButton()
    {
        _backButtonModel.BackButtonActive = false;
        yield return new WaitForSecondsRealtime(Pause);
        _backButtonModel.BackButtonActive = true;
    }
}
