using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// The game's own question before that of the system. Whoever may have to ask makes a handler just to run
/// <see cref="StartIDFAFlowWithCallback"/> on it.
/// </summary>
public sealed class PrePromptIdfaPopupHandler : IdfaPopupHandler
{
    private const string TITLE_LOC_KEY = "popup_idfa_title";
    private const string MESSAGE_LOC_KEY = "popup_idfa_content_pt1";
    private const string ACCEPT_LOC_KEY = "popup_idfa_btn_accept";
    private const string DECLINE_LOC_KEY = "popup_idfa_btn_decline";

    public Action<PrePromptIdfaPopupHandler>? OnShowCallback { get; set; }

    /// <summary>What the caller goes on with, while the flow waits.</summary>
    public Action? OnIdfaShownCallback { get; private set; }

    public override bool CanBackOut => false;

    private static IdfaManager Manager => ApplicationFacade.GetManager<IdfaManager>();

    public static bool ShouldShowRefuseButton() =>
        !IdfaManager.IsReturningUser && IdfaManager.PrePrompt.AutopromptCount < OrvaneConfig.LoadedConfig?.GeneralConfig?.MaxIdfaPrepromptCount - 1;

    /// <summary>Runs the callback after the question, or within this call when none is due.</summary>
    public void StartIDFAFlowWithCallback(Action? callBack, bool forceTrigger = false, bool ignoreCooldown = false)
    {
        if (!ApplicationFacade.GetModel<IdfaModel>().IsIos14OrLater || !(forceTrigger || Manager.ShouldIDFAPrepromptTrigger(ignoreCooldown)))
        {
            callBack?.Invoke();
            return;
        }

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<PrePromptIdfaPopupHandler>(out var popup);
        popup.Question
            .Then(() => ContinueIDFAFlowAfterPrePrompt(callBack, activate: true))
            .Otherwise(() => ContinueIDFAFlowAfterPrePrompt(callBack, activate: false));
    }

    /// <summary>After a yes the system asks too, and the flow goes on when the game is back in front.</summary>
    public void ContinueIDFAFlowAfterPrePrompt(Action? callBack, bool activate)
    {
        OnIdfaShownCallback = callBack;
        Manager.RegisterAnswer(SystemPromptFlow.IDFAPrePrompt, activate ? SystemSettingStatus.Authorized : SystemSettingStatus.Denied);
        if (activate)
        {
            RuntimeHook.OnApplicationPaused += OnApplicationPaused;
        }
        else
        {
            ContinueIDFAFlowAfterNativePopup();
        }
    }

    public void ContinueIDFAFlowAfterNativePopup() => OnIdfaShownCallback?.Invoke();

    public override void OnShow()
    {
        OnShowCallback?.Invoke(this);
        Ask(TITLE_LOC_KEY, MESSAGE_LOC_KEY, ACCEPT_LOC_KEY, ShouldShowRefuseButton() ? DECLINE_LOC_KEY : null);
        base.OnShow();
    }

    private void OnApplicationPaused(bool isPaused)
    {
        if (!isPaused)
        {
            RuntimeHook.OnApplicationPaused -= OnApplicationPaused;
            ContinueIDFAFlowAfterNativePopup();
        }
    }
}
