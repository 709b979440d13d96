using Kelvar.Engine;

namespace Kelvar;

/// <summary>The templates of those blocks of the interstitial popup that other popups can take from the pool too.</summary>
public sealed partial class InterstitialPopupElementManifest : ElementManifest
{
    [Authored] public TitleComponentBlock Title { get; set; }
    [Authored] public TextComponentBlock Info { get; set; }
    [Authored] public EnvironmentRenderComponentBlock Environment { get; set; }
    [Authored] public TimerComponentBlock Timer { get; set; }
    [Authored] public ConfirmationButtonBlock ConfirmButton { get; set; }
}
