using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;

namespace Social;

/// <summary>What the controller can do to the browser.</summary>
/// <param name="EnableNoGuildsMessage">Takes the key of a text; none hides it.</param>
public sealed record GuildBrowserBindings(Action Close, Action<List<PublicGuildInfo>> UpdateSuggestedGuilds, Action<bool> EnableSpinner, Action<string?> EnableNoGuildsMessage);

/// <summary>What the browser shows, and whom it calls.</summary>
/// <param name="OnClearSearch">Brings new suggestions.</param>
public sealed record GuildBrowserParameters(
    GuildModel Model,
    Action OnCreate,
    Action OnSearch,
    Action<string> OnSearchSubmit,
    Action OnClearSearch,
    Action OnOpenTooltip,
    Action<PublicGuildInfo> OnGuildSelected,
    Action<GuildInvitationInfo> OnJoin,
    Action<GuildInvitationInfo> OnReject,
    Action<long, Action<Sprite>> OnGetIcon);

/// <summary>Helps a player without a guild to one: by invitation, by suggestion, by name, or by founding it.</summary>
public sealed class GuildBrowserController : GuildController
{
    private readonly HashSet<PublicGuildInfo> _completed = [];
    private GuildBrowserBindings? _bindings;

    /// <summary>Only the answer to the latest question is shown.</summary>
    private int _question;

    public GuildBrowserController(SocialManager socialManager) : base(socialManager)
    {
        Connections.Connect(Views.ShowGuildBrowserView, () => Manager.Navigation.ShowGuildBrowserView(OnCreateUi));
        Connections.Connect(Views.HideGuildBrowserView, OnCloseView);
        Connections.Connect(Events.GuildFound, OnGuildSelected);
        Model.OnChanged += OnModelChanged;
    }

    private GuildBrowserParameters OnCreateUi(GuildBrowserBindings bindings)
    {
        _bindings = bindings;
        FetchRandomGuilds(forceRefresh: false);
        CompleteEntries();
        return new(Model, Create, Search, SearchGuild, ClearSearch, Social.Navigation.OpenScoreTooltip, OnGuildSelected, OnJoin, OnReject, Manager.Icon.GetGuildIcon);
    }

    private void Create() => WithGamerId(Views.ShowEditGuildView.Invoke, Manager.Navigation.PreloadEditGuildView);

    private void Search() => Views.ShowFindGuildView.Invoke();

    private void OnGuildSelected(PublicGuildInfo guild) => Manager.ShowProfile(guild);

    private void OnJoin(GuildInvitationInfo invitation) => WithGamerId(() => AcceptInvitation(invitation));

    private void OnReject(GuildInvitationInfo invitation) => Manager.DeclineGuildInvite(invitation, null);

    private void OnCloseView()
    {
        _bindings?.Close();
        _bindings = null;
        _completed.Clear();
    }

    private void OnModelChanged()
    {
        if (_bindings != null && Model.IsGuilded)
        {
            Views.ShowGuildedView.Invoke();
        }
        else if (_bindings != null)
        {
            CompleteEntries();
        }
    }

    /// <summary>Invitations and requests come with a name and an emblem only, and their rows show members and points too.</summary>
    private void CompleteEntries()
    {
        var guilds = Model.Invitation.Select(static invitation => invitation.Guild).Concat(Model.RequestedJoin.Select(static request => request.Guild)).Where(_completed.Add).ToList();

        // The rows show both numbers as soon as the profile is there.
        Manager.RefreshScores(guilds, _ => guilds.ForEach(Manager.RefreshProfile));
    }

    private void SearchGuild(string text)
    {
        if (text.Trim() is { Length: > 0 } alias)
        {
            var show = Ask();
            Manager.FindGuild(alias, guild => show(guild == null ? [] : [guild]), onUnanswered: () => show(null));
        }
        else
        {
            ClearSearch();
        }
    }

    /// <summary>A guild that has invited the player may have room by now, too.</summary>
    private void ClearSearch()
    {
        _completed.Clear();
        CompleteEntries();
        FetchRandomGuilds(forceRefresh: true);
    }

    private void FetchRandomGuilds(bool forceRefresh) => Manager.BrowseRandomGuilds(forceRefresh, Ask());

    /// <summary>Lets the browser wait, and gives what shows the guilds of the answer once their points are known, or that there was none.</summary>
    private Action<List<PublicGuildInfo>?> Ask()
    {
        var question = ++_question;
        _bindings?.EnableNoGuildsMessage(null);
        _bindings?.EnableSpinner(true);
        return guilds => Manager.RefreshScores(guilds ?? [], _ =>
        {
            if (question == _question && _bindings != null)
            {
                _bindings.EnableSpinner(false);
                _bindings.EnableNoGuildsMessage(guilds switch { null => GuildLocalizationKey.ErrorUnreachable, [] => GuildLocalizationKey.GuildNotFound, _ => null });
                _bindings.UpdateSuggestedGuilds(guilds ?? []);
            }
        });
    }
}
