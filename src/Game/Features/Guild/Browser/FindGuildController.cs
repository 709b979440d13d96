using OmbrelNet.GameServer;

namespace Social;

/// <param name="ShowWarning">Takes the key of a text.</param>
public sealed record FindGuildBindings(Action<string> ShowWarning, Action<bool> EnableSpinner, Action Close);

/// <param name="OnConfirm">Takes the name as it was typed.</param>
public sealed record FindGuildParameters(Action<string> OnConfirm);

/// <summary>Looks for the guild whose name the player types into a popup.</summary>
public sealed class FindGuildController : GuildController
{
    private const int ShortestAlias = 5;

    public FindGuildController(SocialManager socialManager) : base(socialManager) =>
        Connections.Connect(Views.ShowFindGuildView, () => Manager.Navigation.ShowFindGuildView(bindings => new(alias => OnConfirm(alias.Trim(), bindings))));

    private void OnConfirm(string alias, FindGuildBindings bindings)
    {
        if (alias.Length < ShortestAlias)
        {
            bindings.ShowWarning("global_guild_error_alias_too_small");
            return;
        }

        bindings.EnableSpinner(true);
        Manager.FindGuild(alias, guild =>
        {
            if (guild == null)
            {
                bindings.EnableSpinner(false);
                bindings.ShowWarning("global_guild_error_guild_not_found");
                return;
            }

            Events.GuildFound.Invoke(guild);
            bindings.Close();
        });
    }
}
