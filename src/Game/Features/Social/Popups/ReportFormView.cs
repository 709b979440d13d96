/*
 * Joins a subject line, a list of reasons, a text field and a submit button into one form that
 * keeps no report data in fields of its own. A subclass supplies the key prefix of its reasons and
 * calls ShowForm with its callbacks. Choices and typing go out through these, and the subclass
 * acts back on the form through EnableConfirm and SetInput.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The form for a report to the moderators: what it is about, a reason, and room for more.</summary>
public abstract partial class ReportFormView : SocialPopupViewBase
{
    /// <summary>
    /// Numbers run from 0, so a ReasonKey of "reason_" gives reason_0 to reason_3, and each of the
    /// four needs a text.
    /// </summary>
    private const int ReportReasonCount = 4;

    [Authored] private TextComponentBlock _subject;
    [Authored] private DropdownComponentBlock _categorySelection;
    [Authored] private InputComponentBlock _additionalInformation;
    [Authored] private ConfirmationButtonBlock _confirmationButton;

    /// <summary>What the keys of the reasons begin with; their number follows.</summary>
    protected abstract string ReasonKey { get; }

    protected void EnableConfirm(bool isEnabled) => _confirmationButton.Interactable = isEnabled;

    protected void SetInput(string text) => _additionalInformation.InputContent = text;

    protected void ShowForm(string subject, string submitKey, Action<string> onCategory, Action<string> onInput, Action onConfirm)
    {
        _confirmationButton.ShowButton(new(onConfirm, submitKey, WhyNot: "report_incomplete"));
        _subject.Show(subject);
        _additionalInformation.DefaultLocalizedText = "social_report_more";
        _additionalInformation.Show();
        _categorySelection.Show(new(
            OptionsLocalizationKey: [.. Enumerable.Range(0, ReportReasonCount).Select(index => ReasonKey + index)],
            DefaultOptionLocalizationKey: "global_chat_report_reason_default"));
        // Passes on the text of the chosen option, not its index.
        _categorySelection.AddListener(index => onCategory(_categorySelection.GetText(index)));
        _additionalInformation.AddListenerInputChanged(onInput);
    }

    protected override ComponentBlockBase[] GetBlocks() => [_subject, _categorySelection, _additionalInformation, _confirmationButton];
}
