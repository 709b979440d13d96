/*
 * Shows one error to the player and carries out what follows from closing it. Show stores the
 * error and its callback, opens the popup and fills in the texts, then offers either a
 * confirmation button or the ban section. The button and backing out both lead to ClosePopup,
 * which opens the store page for two of the errors and then runs the callback. TryJoin lets a
 * later report of the same error add its callback to this popup, and OnGone returns the popup to
 * its pool or destroys it.
 */
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the player what went wrong and what to do about it.</summary>
public sealed partial class ErrorPopupHandler : CorePopup
{
    [Authored] private TitleComponentBlock _title;
    [Authored] private TextComponentBlock _message;
    [Authored] private TextComponentBlock _errorCode;
    [Authored] private ConfirmationButtonBlock _confirmationButton;
    [Authored] private GameObject _banSection;
    [Authored] private Label _banDurationText;
    [Authored] private GameObject _contactUsButton;

    /// <summary>
    /// Must be set before ShowWayOut runs; TryJoin and ClosePopup read it later.
    /// </summary>
    private ErrorType _errorType;
    private Action? _closeCallback;
    private bool _fromPool = true;
    private bool _hasOwnWords;

    /// <param name="errorType">Chooses the texts.</param>
    /// <param name="onCloseCallback">Runs when the player has closed the popup.</param>
    /// <param name="customErrorMessage">Takes the place of the usual message.</param>
    /// <param name="fromPool">Whether the popup goes back to its pool instead of being destroyed.</param>
    public void Show(ErrorType errorType, Action? onCloseCallback = null, string? customErrorMessage = null, bool fromPool = true)
    {
        _errorType = errorType;
        _closeCallback = onCloseCallback;
        _fromPool = fromPool;
        // Taken from the caller's argument, before the status message can replace it, so a
        // StatusOffline popup with the server's words can still be joined.
        _hasOwnWords = customErrorMessage != null;
        Open();
        var texts = ApplicationFacade.GetModel<ErrorModel>().GetErrorDataForError(errorType);
        _title.ShowWithLocalization(texts.TitleLocId);
        if (errorType == ErrorType.StatusOffline && ApplicationFacade.GetService<StatusInfo>() is { } status)
        {
            // Who has closed the village says best why, and for how long.
            customErrorMessage = status.Info?.Message;
        }

        // Null and empty both count as no words, so a StatusOffline without Info falls back to the
        // usual message.
        _message.Show(string.IsNullOrEmpty(customErrorMessage) ? texts.MessageLocId : null, customErrorMessage);
        ShowWayOut(texts);
        if (errorType is ErrorType.DisconnectionOnlineOptionsRebootstrap or ErrorType.Unknown || ApplicationFacade.GetModel<ErrorModel>().IsRefusal(errorType))
        {
            _errorCode.Hide();
        }
        else
        {
            // The player sees the numeric value of the enum member, so renumbering ErrorType
            // changes the codes shown.
            _errorCode.Show(Numbers.Fill(LocalizationManager.GetLocalizedValue("global_error_code"), $"{(int)errorType}"));
        }
    }

    /// <summary>Answers for another error too, if it says the same.</summary>
    public bool TryJoin(ErrorType errorType, Action? onCloseCallback)
    {
        var isSame = errorType == _errorType && !_hasOwnWords;
        // Delegates are equal when target and method are, so the same callback reported twice runs
        // once. With no callback stored yet, the comparison yields null, which is not true, and
        // the new one is added.
        if (isSame && _closeCallback?.GetInvocationList().Contains(onCloseCallback) != true)
        {
            _closeCallback += onCloseCallback;
        }

        return isSame;
    }

    public void ClosePopup()
    {
        // When Close returns false, neither the store page nor the callback follows.
        if (!Close())
        {
            return;
        }

        if (_errorType is ErrorType.StatusRetired or ErrorType.LoginOutOfDate)
        {
            OpenConfigured("StoreURL");
        }

        _closeCallback?.Invoke();
    }

    /// <summary>Does what its only button does, if it has one.</summary>
    public override void OnBackOut()
    {
        // A ban leaves no button to stand in for, so backing out does nothing then.
        if (!_banSection.Active)
        {
            ClosePopup();
        }
    }

    public void OpenContact() => OpenConfigured("SupportMailUrl");

    public void OpenGuidelines() => UrlUtils.OpenURL(LocalizationManager.GetLocalizedValue("global_chat_guidelines_url"));

    protected override void OnGone()
    {
        _confirmationButton.ResetState();
        if (_fromPool)
        {
            ApplicationFacade.GetResource<ErrorPopupPool>().Pool(this);
        }
        else
        {
            GameObject.Destroy();
        }
    }

    private static void OpenConfigured(string key) => WebAddress.Open(FindConfigured(key));

    /// <summary>
    /// Null when there is no configuration service or the key is missing; ShowWayOut hides the
    /// contact button on that.
    /// </summary>
    private static string? FindConfigured(string key) =>
        ApplicationFacade.GetService<IConfiguration>() is { } configuration && configuration.TryGetString(key, out var address) ? address : null;

    /// <summary>Who is banned can read why and ask, but not go on.</summary>
    private void ShowWayOut(ErrorData texts)
    {
        var isBan = _errorType is ErrorType.LoginTemporaryBan or ErrorType.LoginPermanentBan;
        _banSection.Active = isBan;
        if (!isBan)
        {
            _confirmationButton.ShowButton(new(ClosePopup, texts.ButtonLocId));
            return;
        }

        _confirmationButton.Hide();
        _contactUsButton.Active = !string.IsNullOrEmpty(FindConfigured("SupportMailUrl"));
        // EndOfBan picks the header, not the error type: no end reads as permanent.
        if (ErrorModel.EndOfBan is not { } end)
        {
            _banDurationText.Text = LocalizationManager.GetLocalizedValue("global_error_permanent_ban_header");
        }
        else if (end.ToUnixTimeSeconds() - ApplicationFacade.GetModel<TimeModel>().ServerUnixTimestamp is var seconds and >= 0)
        {
            // An end at 10000 with a server timestamp of 6400 leaves 3600 seconds; exactly 0 still
            // counts.
            var header = LocalizationManager.GetLocalizedValue("global_error_temporary_ban_header");
            _banDurationText.Text = Numbers.Fill(header, StringUtil.GetTimeString(seconds));
        }
    }
}
