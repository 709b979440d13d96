/*
 * Opens the icon picker when ShowSelectIconView is raised and announces the chosen id through
 * IconSelected, which the guild editor listens to.
 */
using Kelvar.Engine;
using OmbrelNet.GameServer;

namespace Social;

public sealed record ChangeGuildIconBindings(Action Close);

public sealed record ChangeGuildIconParameters(List<long> IconIds, Action<long> OnConfirm, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>Lets the player pick an emblem, with one tap.</summary>
public sealed class ChangeGuildIconController : GuildController
{
    public ChangeGuildIconController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(Views.ShowSelectIconView, () => Manager.Navigation.ShowChangeGuildIconView(OnCreateUi));

    private ChangeGuildIconParameters OnCreateUi(ChangeGuildIconBindings bindings)
    {
        return new(Manager.Icon.GetAvailableGuildIcons(), OnConfirm, Manager.Icon.GetGuildIcon);

        // Nested so that it keeps the bindings of this opening and closes the very popup in which
        // the choice was made.
        void OnConfirm(long iconId)
        {
            Events.IconSelected.Invoke(iconId);
            bindings.Close();
        }
    }
}
