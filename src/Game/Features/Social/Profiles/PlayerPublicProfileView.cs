using System.Collections;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>Shows the profile of any player.</summary>
public sealed class PlayerProfilePopupHandler : SocialPopupHandler<PlayerPublicProfileView, PublicProfileBindings, PublicProfileParameters>
{
    public override void OnClose()
    {
        SocialManager.Instance.GetEventBus<PlayerProfileEventBus>().HidePlayerPublicProfileView.Invoke();
        base.OnClose();
    }
}

/// <summary>The popup around a public profile. It is made anew each time, so nothing of the last player is left in it.</summary>
public sealed partial class PlayerPublicProfileView : SocialPopupViewBase, ISocialPopupView<PublicProfileBindings, PublicProfileParameters>
{
    [Authored] private KelvarPlayerProfilePanel _panel;

    public override bool CacheView => false;

    public void Show(Func<PublicProfileBindings, PublicProfileParameters> initializationCallback, Action close) =>
        _panel.Initialize(initializationCallback(_panel.GetPublicBindings()));

    protected override IEnumerator DoLeaveView()
    {
        yield return base.DoLeaveView();
        _panel.Close();
    }
}
