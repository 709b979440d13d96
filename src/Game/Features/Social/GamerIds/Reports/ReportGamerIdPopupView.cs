using Kelvar.Engine;
using Social.GamerId;
using Zodireru.Toolbox;

namespace Kelvar;

public sealed class ReportGamerIdPopupHandler : SocialPopupHandler<ReportGamerIdPopupView, ReportGamerIdBindings, ReportGamerIdParameters>;

/// <summary>The form for a report about a name: a reason, and room for more.</summary>
public sealed partial class ReportGamerIdPopupView : SocialPopupViewBase, ISocialPopupView<ReportGamerIdBindings, ReportGamerIdParameters>
{
    private const int ReportReasonCount = 4;

    [Authored] private TextComponentBlock _name;
    [Authored] private DropdownComponentBlock _categorySelection;
    [Authored] private InputComponentBlock _additionalInformation;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    public void Show(Func<ReportGamerIdBindings, ReportGamerIdParameters> initializationCallback, Action close)
    {
        ShowForm();
        var parameters = initializationCallback(
            new(isEnabled => _confirmationButton.Interactable = isEnabled, text => _additionalInformation.InputContent = text, close));
        _confirmationButton.ShowButton(new(parameters.OnConfirm, "global_guild_report_submit"));
        _name.Show(parameters.Name);
        _categorySelection.AddListener(index => parameters.OnCategoryDropdownSelection(_categorySelection.GetText(index)));
        _additionalInformation.AddListenerInputChanged(parameters.OnAdditionalInfoChanged);
    }

    protected override ComponentBlockBase[] GetBlocks() => [_name, _categorySelection, _additionalInformation, _confirmationButton];

    private void ShowForm()
    {
        _additionalInformation.DefaultLocalizedText = "social_report_more";
        _additionalInformation.Show();
        _categorySelection.Show(new(
            OptionsLocalizationKey: [.. Enumerable.Range(0, ReportReasonCount).Select(static index => $"gamerid_popup_report_reason_{index}")],
            DefaultOptionLocalizationKey: "global_chat_report_reason_default"));
    }
}
