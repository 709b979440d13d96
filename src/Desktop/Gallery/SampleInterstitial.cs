using System.Text;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar.Desktop.Gallery;

/// <summary>Something new in a village that doesn't exist.</summary>
internal sealed class SampleInterstitial(string template, string title, string picture, InterstitialEventType type) : IInterstitialEvent
{
    private const string Subtitle = "Only this week";
    private const string Description = "The lanterns are lit, and the harbour is full of guests.";

    public string TrackingId => title;

    public InterstitialEventType Type => type;

    public string TemplateId => template;

    public string TitleLocalizationId => Localize(title);

    public string SubtitleLocalizationId => Localize(Subtitle);

    public string DescriptionLocalizationId => Localize(Description);

    public bool ShowNewTag => true;

    public Sprite DownloadedSprite => Sprites.Get(picture);

    public bool IsActive => true;

    public TimeSpan? EndIn => TimeSpan.FromHours(50);

    public string GetButtonText() => "Take me there";

    /// <summary>The popup takes keys, so each text becomes its own key.</summary>
    private static string Localize(string text)
    {
        LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes($"{{\"{text}\":\"{text}\"}}")));
        return text;
    }
}
