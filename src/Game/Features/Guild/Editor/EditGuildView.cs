using System.Collections;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>The screen on which a guild is founded or changed.</summary>
public sealed partial class EditGuildView : NavigationView
{
    [Authored] private EditGuildPanel _panel;

    public override bool AdmitsUnasked => false;

    /// <summary>A leader has to replace what the moderators have taken away.</summary>
    private static bool MayLeave => SocialManager.Instance.GetModel<GuildModel>().GuildInfo is not { GuildMasterInfo: { } master } guild
        || (guild.HasAlias && SocialUtility.IsValidated(master.DescriptionState));

    public void Initialize(Func<EditGuildBindings, EditGuildParameters> callback) => _panel.Show(callback);

    public override IEnumerator OnEnterView() => OnGainFocus();

    public override IEnumerator OnGainFocus()
    {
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
