using System.Text.Json;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar.Desktop.Gallery;

/// <summary>Made-up texts in the language of the gallery.</summary>
internal static class SampleText
{
    public static string Say(string english, string german) => Device.Say(english, german);

    /// <summary>For views that take only localization keys.</summary>
    public static string Key(string english, string german)
    {
        var text = new Dictionary<string, string> { [english] = Say(english, german) };
        LocalizationManager.Load(new MemoryStream(JsonSerializer.SerializeToUtf8Bytes(text)));
        return english;
    }
}
