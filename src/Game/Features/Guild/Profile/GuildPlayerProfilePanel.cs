/*
 * Shows the guild of the player whose profile is open, with that player's rank and points, and
 * offers the leader's buttons. Initialize stores the parameters, and Refresh draws from them.
 * Follow keeps the panel subscribed to one guild at a time, so a change in the guild leads back to
 * Refresh. Close drops both the parameters and the subscription.
 */
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>The guild in a player's profile, and what its leader can do about that player.</summary>
public sealed partial class GuildPlayerProfilePanel : BasePlayerProfilePanel
{
    [Authored] private GameObject _guildWidget;
    [Authored] private GuildIconImage _guildImage;
    [Authored] private Label _guildNameText;
    [Authored] private Label _guildStatusText;
    [Authored] private GameObject _crown;
    [Authored] private Label _guildPointsText;
    [Authored] private Label _alphaPointsText;
    [Authored] private GameObject _leaderButtonRoot;

    private BasePlayerProfileParameters? _parameters;
    private PublicGuildInfo? _guild;

    public override void Initialize(PlayerPrivateProfileParameters parameters)
    {
        _parameters = parameters;
        // Parameters of this kind have no kick or promote action, so the buttons are hidden. For a
        // public profile the controller decides, through the binding set in FillBindings.
        ShowKickPromote(false);
    }

    public override void Initialize(PublicProfileParameters parameters) => _parameters = parameters;

    public override void FillBindings(PublicProfileBindings bindings) => bindings.ShowKickPromote = ShowKickPromote;

    public override void Refresh()
    {
        var info = _parameters?.PlayerInfo.GuildMemberInfo;
        // Runs for a player without a guild too: the null ends the subscription to the former one.
        Follow(info?.GuildInfo);
        _guildWidget.Active = info != null;
        if (info is { GuildInfo: var guild })
        {
            _guildNameText.Text = guild.Alias;
            _guildPointsText.Text = Numbers.Write(guild.GuildScore);
            // Member info can only have come from _parameters, so it isn't null here.
            _alphaPointsText.Text = Numbers.Write(_parameters!.PlayerInfo.PlayerScore);
            _crown.Active = info.Rank == Rank.Leader;
            _guildStatusText.Text = Localization.Get(_crown.Active ? "global_guild_rank_leader" : "global_guild_rank_member");
            _guildImage.Show(guild.IconId, _parameters.OnGetGuildIcon);
        }
    }

    public override void Close()
    {
        _parameters = null;
        Follow(null);
    }

    public void ShowKickPromote(bool visible) => _leaderButtonRoot.Active = visible;

    /// <summary>
    /// With parameters of the other kind the cast gives null and the press does nothing.
    /// </summary>
    public void OnKick() => (_parameters as PublicProfileParameters)?.OnKick();

    public void OnPromote() => (_parameters as PublicProfileParameters)?.OnPromote();

    public void OpenAlphaPointTooltip() => SocialManager.Instance.Navigation.OpenScoreTooltip();

    /// <summary>
    /// Without this the guild would keep calling Refresh on a destroyed panel.
    /// </summary>
    protected override void OnDestroyed() => Close();

    private void Follow(PublicGuildInfo? guild)
    {
        // Refresh calls this on each change of the guild. Without the check, every change would
        // ask for the scores again, and their arrival could start the next round.
        if (guild == _guild)
        {
            return;
        }

        _guild?.OnChanged -= Refresh;
        // Set before the scores are asked for, so that a change raised during that call finds the
        // guild already followed and stops at the check above.
        _guild = guild;
        if (guild != null)
        {
            guild.OnChanged += Refresh;
            SocialManager.Instance.GetManager<GuildManager>().RefreshScores([guild]);
        }
    }
}
