/*
 * Joins the report controller to the form inherited from ReportFormView, by trading bindings for
 * parameters and passing these on to ShowForm.
 */
using Social.GamerId;

namespace Kelvar;

public sealed class ReportGamerIdPopupHandler : SocialPopupHandler<ReportGamerIdPopupView, ReportGamerIdBindings, ReportGamerIdParameters>;

/// <summary>The form for a report about a name.</summary>
public sealed partial class ReportGamerIdPopupView : ReportFormView, ISocialPopupView<ReportGamerIdBindings, ReportGamerIdParameters>
{
    protected override string ReasonKey => "gamerid_popup_report_reason_";

    public void Show(Func<ReportGamerIdBindings, ReportGamerIdParameters> initializationCallback, Action close)
    {
        // The controller's EnableConfirm(false) runs inside this call, and so before ShowForm
        // fills in the form.
        var form = initializationCallback(new(EnableConfirm, SetInput, close));
        ShowForm(form.Name, "global_guild_report_submit", form.OnCategoryDropdownSelection, form.OnAdditionalInfoChanged, form.OnConfirm);
    }
}
