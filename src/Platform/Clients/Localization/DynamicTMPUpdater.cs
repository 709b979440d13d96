using Kelvar.Engine;

namespace OmbrelNet.Localization;

/// <summary>Writes what the <see cref="DynamicText"/> on its object has put together into the label there, if there is one.</summary>
public sealed class DynamicTMPUpdater : Component, ILocalizable
{
    public void UpdateText(string text) => GetComponent<Label>()?.Text = text;
}
