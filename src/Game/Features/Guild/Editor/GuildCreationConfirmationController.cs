/*
 * Waits for ShowGuildCreationConfirmationView and answers it by asking the game for a popup about
 * the guild in the event; the popup's own close action comes back to it as OnContinue, so that
 * continuing just closes it.
 */
using Kelvar.Engine;
using OmbrelNet.GameServer;

namespace Social;

public sealed record GuildCreationConfirmationBindings(Action Close);

public sealed record GuildCreationConfirmationParameters(GuildInfo Guild, Action OnContinue, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>Presents a guild to its founder.</summary>
public sealed class GuildCreationConfirmationController : GuildController
{
    public GuildCreationConfirmationController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(Views.ShowGuildCreationConfirmationView, OnOpenView);

    private void OnOpenView(GuildInfo guild) => Manager.Navigation.ShowCreateConfirmation(bindings => new(guild, bindings.Close, Manager.Icon.GetGuildIcon));
}
