/*
 * Fills the label, picture and close button once, in OnStart, so the properties must be set before
 * then: a later change isn't shown.
 */
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>One line above the board that says what to do.</summary>
public sealed partial class TutorialInstructions : Component
{
    [Authored] private Label _text;
    [Authored] private GameObject _closeButton;
    [Authored] private GameObject _imageContainer;

    public DialogueData? DialogData { get; set; }

    public bool ShowImage { get; set; }

    public bool CloseOnClick { get; set; }

    public Action? OnEndDialogCallback { get; set; }

    /// <summary>
    /// Doesn't clear the callback, so a second call runs it again.
    /// </summary>
    public void EndDialogue() => OnEndDialogCallback?.Invoke();

    protected override void OnStart()
    {
        // Only the first part is shown. Missing data, an empty list or a null key all end in a
        // lookup of "".
        _text.Text = LocalizationManager.GetLocalizedValue(DialogData?.DialogueParts?.FirstOrDefault()?.TextKey ?? "");
        (_imageContainer.Active, _closeButton.Active) = (ShowImage, CloseOnClick);
        AudioPlayer.PlayOnce(AudioEvents.Exploration.GetOpenDialogue());
    }
}
