using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The screen on which a guild is founded or changed.</summary>
public sealed partial class EditGuildView : NavigationView
{
    [Authored] private EditGuildPanel _panel;

    private bool _isDone;

    public override bool AdmitsUnasked => false;

    public override bool AdmitsOutcomes => true;

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>A leader has to replace what the moderators have taken away.</summary>
    private static bool MayLeave => SocialManager.Instance.GetModel<GuildModel>().GuildInfo is not { GuildMasterInfo: { } master } guild
        || (guild.HasAlias && SocialUtility.IsValidated(master.DescriptionState));

    public void Initialize(Func<EditGuildBindings, EditGuildParameters> callback) => _panel.Show(callback);

    /// <summary>Leaves the screen. A player who is on one above it, such as the shop, or on his way there, finds it gone when he comes back.</summary>
    public void Leave()
    {
        _isDone = true;
        if (Navigation.Model.CurrentView == this)
        {
            Navigation.RemoveTopView();
        }
    }

    public override IEnumerator OnEnterView()
    {
        _isDone = false;
        return OnGainFocus();
    }

    public override IEnumerator OnGainFocus()
    {
        if (_isDone)
        {
            Navigation.RemoveTopView();
            yield break;
        }

        ApplicationFacade.GetEventBus<NavigationEventBus>().SetBottomBarLayout.Invoke(
            MayLeave ? ButtonLayout.SimpleCloseButton : ButtonLayout.None, EnergiesLayout.None, OthersLayout.None);
        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        SocialManager.Instance.GetEventBus<GuildViewEventBus>().HideEditGuildView.Invoke();
        yield break;
    }
}
