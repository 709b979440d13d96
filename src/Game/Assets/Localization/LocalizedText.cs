using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Writes a text with localization keys and variables, such as "loc:shop_price ${coins}", into the label on its object.</summary>
public sealed partial class LocalizedText : Component, ILocalizable
{
    /// <summary>None takes the label on the same object.</summary>
    [Authored] private Label? _label;

    [Authored] private string _text = "";

    private DynamicText? _dynamicText;

    private DynamicText DynamicText => _dynamicText ??= GameObject.GetOrAddComponent<DynamicText>();

    public void UpdateText(string text) => (_label ??= GetComponent<Label>())?.Text = text;

    public void SetVariable(string name, string value)
    {
        DynamicText.SetVariable(name, value);
        DynamicText.UpdateText();
    }

    protected override void OnCreated()
    {
        DynamicText.Text = _text;
        DynamicText.UpdateText();
    }
}
