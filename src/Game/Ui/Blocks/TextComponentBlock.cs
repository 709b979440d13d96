using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>A text, given as it stands or by its localization key.</summary>
public partial class TextComponentBlock : ComponentBlockBase
{
    /// <summary>None takes the label on the same object.</summary>
    [Authored] private Label? _text;

    /// <summary>Shown after a reset, if there is one.</summary>
    [Authored] private string _defaultLocalizationKey = "";

    /// <summary>Shown after a reset when there is no default key.</summary>
    [Authored] private string _defaultText = "";

    /// <summary>For a text that tells how much time is left.</summary>
    [Authored] private TimerComponent? _timer;

    /// <summary>The colour before the first change; none is that of the label's style.</summary>
    private Color? _initialColor;
    private bool _knowsInitialColor;

    private Label Text => _text ??= GetComponent<Label>() ?? throw new InvalidOperationException($"{this} has no label to show its text.");

    public void Show(string? text)
    {
        SetText(text);
        Show();
    }

    public void Show(object? value) => Show(Numbers.Write($"{value}"));

    /// <summary>Shows the localized text of the key, or else the text.</summary>
    public void Show(string? localizationKey, string? text)
    {
        if (string.IsNullOrEmpty(localizationKey))
        {
            Show(text);
        }
        else
        {
            ShowWithLocalization(localizationKey);
        }
    }

    public void ShowWithLocalization(string key)
    {
        SetLocalizedText(key);
        Show();
    }

    /// <param name="seconds">Until the text goes.</param>
    /// <param name="text">With "{0}" for the time that is left.</param>
    /// <param name="atZero">What the end changes. The text is gone by then.</param>
    public void ShowCountdown(double seconds, string text, Action? atZero = null)
    {
        Show();
        _timer!.SetTime(seconds, atZero ?? TimerComponent.JustGo, text);
    }

    public void ShowWithDefaultLocalization() => ShowWithLocalization(_defaultLocalizationKey);

    public void SetLocalizedText(string key) => SetText(LocalizationManager.GetLocalizedValue(key));

    public virtual void SetText(string? text) => Text.Text = text ?? "";

    public void SetText(object? value) => SetText(Numbers.Write($"{value}"));

    public void SetColor(Color color) => Text.Color = color;

    public override void ResetState()
    {
        _timer?.Clear();
        if (!_knowsInitialColor)
        {
            (_knowsInitialColor, _initialColor) = (true, Text.HasOwnColor ? Text.Color : null);
        }

        (Text.Color, Text.HasOwnColor) = (_initialColor ?? default, _initialColor != null);
        if (string.IsNullOrEmpty(_defaultLocalizationKey))
        {
            SetText(_defaultText);
        }
        else
        {
            SetLocalizedText(_defaultLocalizationKey);
        }
    }
}
