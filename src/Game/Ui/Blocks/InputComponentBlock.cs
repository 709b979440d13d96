/*
 * Wraps an input field and tells whether its content was written or is still the default. A flag
 * carries that: SetDefaultText raises it, and the block's own listener on the field's Changed
 * event lowers it. A reset has to come before callers add their listeners, since it drops them all
 * and then puts back its own.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>A text that the player writes, with a default that counts until the first letter.</summary>
public sealed partial class InputComponentBlock : ObjectComponentBlock
{
    [Authored] private InputField _inputField;
    [Authored] private Label? _placeholderText;

    /// <summary>What the content is as long as the player hasn't written anything.</summary>
    [Authored]
    public string DefaultText { get; set; } = "";

    private bool _isUntouched = true;

    /// <summary>Takes a localization key and gives the text.</summary>
    public string DefaultLocalizedText
    {
        get => DefaultText;
        set => DefaultText = LocalizationManager.GetLocalizedValue(value);
    }

    public string InputContent
    {
        // The default counts only where a placeholder label can show it. Once something was typed,
        // deleting it all gives "" and not the default.
        get => _isUntouched && _placeholderText != null ? DefaultText : _inputField.Text;
        set => _inputField.Text = value;
    }

    public bool Interactable
    {
        get => _inputField.Interactable;
        set => _inputField.Interactable = value;
    }

    public void AddListenerInputChanged(Action<string> callback) => _inputField.Changed.AddListener(callback);

    public void AddListenerSubmit(Action<string> callback) => _inputField.Submit.AddListener(callback);

    public override void Show()
    {
        SetDefaultText();
        base.Show();
    }

    public void SetDefaultText()
    {
        _inputField.Text = "";
        // Comes after the text is emptied, so that a Changed event raised by that can't leave the
        // flag lowered.
        _isUntouched = true;
        if (_placeholderText != null)
        {
            _placeholderText.Text = DefaultText;
        }
    }

    public void Focus() => _inputField.Focus();

    public override void ResetState()
    {
        _inputField.Changed.RemoveAllListeners();
        _inputField.Submit.RemoveAllListeners();
        SetDefaultText();
        _inputField.Changed.AddListener(OnInputChanged);
    }

    private void OnInputChanged(string content) => _isUntouched = false;
}
