using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Writes a text with localization keys and variables, such as "loc:shop_price ${coins}", into the label on its object.</summary>
public partial class LocalizedText : Component, ILocalizable
{
    /// <summary>None takes the label on the same object.</summary>
    [Authored] private Label? _label;

    [Authored] private string _text = "";

    private DynamicText? _dynamicText;

    /// <summary>What is written in the template, with keys in place of texts.</summary>
    public string Authored => _text;

    public Label? Label => _label ??= GetComponent<Label>();

    private DynamicText DynamicText => _dynamicText ?? InitDynamicText();

    public virtual void UpdateText(string text) => Label?.Text = text;

    public void SetVariable(string name, string value)
    {
        DynamicText.SetVariable(name, value);
        DynamicText.UpdateText();
    }

    protected override void OnCreated() => DynamicText.UpdateText();

    private DynamicText InitDynamicText()
    {
        _dynamicText = GameObject.GetOrAddComponent<DynamicText>();
        _dynamicText.Text = _text;
        return _dynamicText;
    }
}
