/*
 * Links the shared report form to the chat's report controller, whose handlers it passes on to
 * ShowForm with the text of the message.
 */
using Social;
using Social.Chat;

namespace Kelvar;

public sealed class ReportChatMessagePopupHandler : SocialPopupHandler<ReportChatMessagePopupView, ReportChatMessageBindings, ReportChatMessageParameters>;

/// <summary>The form for a report about a message of the chat.</summary>
public sealed partial class ReportChatMessagePopupView : ReportFormView, ISocialPopupView<ReportChatMessageBindings, ReportChatMessageParameters>
{
    protected override string ReasonKey => ChatLocalizationKey.ReportReason;

    public void Show(Func<ReportChatMessageBindings, ReportChatMessageParameters> initializationCallback, Action close)
    {
        // The callback has to run first, since the message and the handlers for the form come from
        // its result. It may already use the bindings.
        var form = initializationCallback(new(EnableConfirm, SetInput, close));
        ShowForm(Localization.Format("social_report_message", ChatUtility.GetText(form.Message)), ChatLocalizationKey.ReportSubmitButton, form.OnCategoryDropdownSelection, form.OnAdditionalInfoChanged, form.OnConfirm);
    }
}
