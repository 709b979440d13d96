using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace Social;

/// <param name="ShowWarning">Takes the key of a text.</param>
/// <param name="IsOpen">Whether the player still waits at the popup.</param>
public sealed record FindGuildBindings(Action<string> ShowWarning, Action<bool> EnableSpinner, Func<bool> IsOpen, Action Close);

/// <param name="OnAliasChanged">Takes the name as it is typed.</param>
public sealed record FindGuildParameters(Action<string> OnAliasChanged, Action OnConfirm);

/// <summary>Looks for the guild whose name the player types into a popup.</summary>
public sealed class FindGuildController : GuildController
{
    private FindGuildBindings? _bindings;
    private string _alias = "";

    public FindGuildController(SocialManager socialManager) : base(socialManager)
    {
        Connections.Connect(Views.ShowFindGuildView, () => Manager.Navigation.ShowFindGuildView(OnCreateUi));
        Model.OnNewGuild += CloseOnceGuilded;
    }

    private FindGuildParameters OnCreateUi(FindGuildBindings bindings)
    {
        (_bindings, _alias) = (bindings, "");
        return new(OnAliasChanged, OnConfirm);
    }

    /// <summary>Whoever is let in meanwhile looks for no other guild.</summary>
    private void CloseOnceGuilded()
    {
        if (Model.IsGuilded)
        {
            _bindings?.Close();
        }
    }

    private void OnAliasChanged(string alias) => _alias = alias.Trim();

    private void OnConfirm()
    {
        if (_alias.Length < GuildValidators.ShortestAlias)
        {
            _bindings!.ShowWarning(GuildLocalizationKey.ErrorGuildAliasTooSmall);
            return;
        }

        var asked = _bindings!;
        asked.EnableSpinner(true);
        Manager.FindGuild(_alias, guild => OnDone(guild, asked), onUnanswered: () => Warn(GuildLocalizationKey.ErrorUnreachable, asked));
    }

    /// <summary>Who has closed the popup has given the search up.</summary>
    private void OnDone(PublicGuildInfo? guild, FindGuildBindings asked)
    {
        if (!asked.IsOpen())
        {
            return;
        }

        if (guild == null)
        {
            Warn(GuildLocalizationKey.GuildNotFound, asked);
            return;
        }

        Events.GuildFound.Invoke(guild);
        asked.Close();
    }

    private static void Warn(string key, FindGuildBindings asked)
    {
        if (asked.IsOpen())
        {
            asked.EnableSpinner(false);
            asked.ShowWarning(key);
        }
    }
}
