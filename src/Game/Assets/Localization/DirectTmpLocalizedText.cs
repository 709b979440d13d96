using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Writes the text of a localization key into the label on its object, once.</summary>
public sealed partial class DirectTmpLocalizedText : Component
{
    [Authored] private string _localizationKey = "";

    protected override void OnCreated() => GetComponent<Label>()?.Text = LocalizationManager.GetLocalizedValue(_localizationKey);
}
