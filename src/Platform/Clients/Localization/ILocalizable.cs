namespace OmbrelNet.Localization;

/// <summary>Shows the text that a <see cref="DynamicText"/> on the same object has put together.</summary>
public interface ILocalizable
{
    void UpdateText(string text);
}
