/*
 * Shows a guild's profile, for the player's own guild or another one, and sends its buttons to the
 * controller. Each Show trades the bindings for parameters and passes these to Init, which closes
 * the former profile before it opens the new one. The panel draws the guild's facts itself from
 * the guild's OnChanged, while the controller sets lists and buttons through the bindings. The
 * type of the stored parameters decides which actions work.
 */
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>A guild's banner, facts and members, with what the player may do about it as a stranger, a member or its leader.</summary>
public sealed partial class GuildProfilePanel : Component
{
    [Authored] private GuildIconImage _icon;
    [Authored] private Label _aliasText;
    [Authored] private Label _guildScoreText;
    [Authored] private Label _descriptionText;
    [Authored] private Label _membersCountText;
    [Authored] private Label _locationText;
    [Authored] private Color _guildAliasDefaultColor;
    [Authored] private Color _guildAliasModerationColor;
    [Authored] private Color _descriptionDefaultColor;
    [Authored] private Color _descriptionModerationColor;
    [Authored] private UnguildedPlayerGroupPanel _joinRequestGroup;
    [Authored] private GuildMemberGroupPanel _memberGroup;
    [Authored] private GameObject _editButton;
    [Authored] private Button _inviteButton;
    [Authored] private GameObject _quitButton;
    [Authored] private GameObject _joinButton;
    [Authored] private GameObject _reportButton;

    /// <summary>Tells the leader that the moderators have taken a text away.</summary>
    [Authored] private GameObject _editNotificationButton;
    [Authored] private ScrollView _scroll;

    /// <summary>
    /// Null while the panel is closed. The setters for the lists rely on this to tell whether there
    /// is a profile to fill.
    /// </summary>
    private BaseGuildProfileParameters? _parameters;
    /// <summary>
    /// The ranking last given to the rows, to compare the next one with.
    /// </summary>
    private List<PlayerInfo> _members = [];

    /// <summary>None once a row has slid away, which has to come back if its request stays.</summary>
    private List<PlayerJoinRequestInfo>? _requests;

    public bool IsOpen => _parameters != null;

    public bool DisplayingPublicGuild => _parameters is PublicGuildProfileParameters;

    /// <summary>
    /// Null for another guild and for a closed panel, so the button methods that use it then do
    /// nothing.
    /// </summary>
    private PrivateGuildProfileParameters? Own => _parameters as PrivateGuildProfileParameters;

    /// <summary>
    /// The callback runs before Init, so the controller can already call the bindings while the
    /// panel still holds the former parameters, or none.
    /// </summary>
    public void Show(Func<PrivateGuildProfileBindings, PrivateGuildProfileParameters> initializationCallback) => Init(initializationCallback(
        new(Close, ShowReportButton, SetMemberList, ShowEditButton, ShowInviteButton, ShowQuitButton, SetJoinRequestList)));

    public void Show(Func<PublicGuildProfileBindings, PublicGuildProfileParameters> initializationCallback) =>
        Init(initializationCallback(new(Close, ShowReportButton, SetMemberList, ShowJoinButton)));

    public void OnEdit() => Own?.OnEdit();

    public void OnInvite() => Own?.OnInvite();

    public void OnQuit() => Own?.OnQuit();

    public void OnJoin() => (_parameters as PublicGuildProfileParameters)?.OnJoin();

    public void OnReport() => _parameters?.OnReport();

    public void OpenGuildScoreTooltip() => _parameters?.OnOpenScoreTooltip();

    /// <summary>
    /// The guild can outlive the panel and would go on calling it.
    /// </summary>
    protected override void OnDestroyed() => _parameters?.GuildInfo.OnChanged -= OnModelChanged;

    private void ShowEditButton(bool isOn) => _editButton.Active = isOn;

    private void ShowInviteButton(bool isOn) => _inviteButton.Interactable = isOn;

    private void ShowQuitButton(bool isOn) => _quitButton.Active = isOn;

    private void ShowReportButton(bool isOn) => _reportButton.Active = isOn;

    private void ShowJoinButton(bool isOn) => _joinButton.Active = isOn;

    private void Init(BaseGuildProfileParameters parameters)
    {
        // Has to come before the new parameters are stored: it unsubscribes from the guild in the
        // old ones and empties their lists.
        Close();
        (_parameters, GameObject.Active) = (parameters, true);
        // Off until the controller turns them on. The buttons that this kind of profile has no
        // binding for stay hidden.
        _editButton.Active = _quitButton.Active = _joinButton.Active = false;
        // The binding only decides whether the button can be pressed; whether it is seen is
        // settled here, once for each opening.
        _inviteButton.GameObject.Active = Own != null && SocialUtil.AreAgeGatesOff;
        _memberGroup.SetCallback(entry => parameters.OnSelect(entry.PlayerInfo));
        _joinRequestGroup.SetCallback(entry => parameters.OnSelect(entry.Request.PlayerInfo));
        parameters.GuildInfo.OnChanged += OnModelChanged;
        OnModelChanged();
        _scroll.VerticalNormalizedPosition = 1;
    }

    private void Close()
    {
        _parameters?.GuildInfo.OnChanged -= OnModelChanged;
        // The lists are emptied while _parameters is still set. After that the setters would only
        // hide the groups and leave the old rows in them.
        SetMemberList([]);
        SetJoinRequestList([]);
        (_parameters, GameObject.Active) = (null, false);
    }

    private void OnModelChanged()
    {
        if (_parameters is not { GuildInfo: var guild })
        {
            return;
        }

        var master = (guild as GuildInfo)?.GuildMasterInfo;
        // Only the leader is told about moderation: for anybody else master is null and both texts
        // count as fine. The leader of a guild without an alias gets the alias in the moderation
        // colour, and a description that isn't validated is replaced by a notice.
        var (isAliasFine, isDescriptionFine) = (master == null || guild.HasAlias, master == null || SocialUtility.IsValidated(master.DescriptionState));
        _editNotificationButton.Active = !isAliasFine || !isDescriptionFine;
        (_aliasText.Text, _aliasText.Color) = (guild.Alias, isAliasFine ? _guildAliasDefaultColor : _guildAliasModerationColor);
        (_descriptionText.Text, _descriptionText.Color) = isDescriptionFine
            ? (guild.Description ?? "", _descriptionDefaultColor)
            : (Localization.Get(GuildLocalizationKey.DescriptionModerated), _descriptionModerationColor);
        _guildScoreText.Text = Localization.Format("guild_points_count", guild.GuildScore);
        _membersCountText.Text = $"{guild.MemberCount}/{GuildModel.MaxMemberCount}";
        _locationText.Text = guild.LocationName;
        _icon.Show(guild.IconId, _parameters.OnGetGuildIcon);
    }

    /// <summary>A list that is as it was is left alone, so that no row changes under the player's finger.</summary>
    private void SetMemberList(List<PlayerInfo> members)
    {
        // Sorted before it is compared, so a mere change in the order of arrival doesn't matter:
        // with A ahead of B, both [A, B] and [B, A] give [A, B] and no refill. The rows also take
        // their place number from this order.
        var ranking = members.Order(PlayerInfo.PlayerInfoComparer).ToList();
        _memberGroup.GameObject.Active = ranking.Count > 0;
        // This compares who is in the list and in what order, not names or points. Those reach a
        // row through its own handlers.
        if (_parameters is { } parameters && !ranking.SequenceEqual(_members))
        {
            _members = ranking;
            _memberGroup.Fill(ranking.Select(member => new GuildMemberEntryData(member, parameters.OnGetGamerIcon, OpenGuildScoreTooltip)));
        }
    }

    private void SetJoinRequestList(List<PlayerJoinRequestInfo> requests)
    {
        // The group is shown or hidden even when the rows are left alone.
        _joinRequestGroup.GameObject.Active = requests.Count > 0;

        // The guild may change before the panel has opened: its points are often known at once.
        if (Own is { } own && _requests?.SequenceEqual(requests) != true)
        {
            // A copy is kept, because a model that changed its own list would otherwise be
            // compared with itself and no change be seen. A null from Answer never counts as
            // equal, so the rows are filled again.
            _requests = [.. requests];
            // The rows hold the callbacks of the parameters they were filled with, so an answer
            // given while the panel closes still reaches the controller.
            _joinRequestGroup.Fill(requests.Select(request =>
                new UnguildedPlayerEntryData(request, Answer(own.OnAcceptJoinRequest), Answer(own.OnRejectJoinRequest), own.OnGetGamerIcon)));
        }
    }

    private Action<PlayerInfo> Answer(Action<PlayerInfo> send) => applicant =>
    {
        // Cleared before sending, since the answer may bring a new list during the call. If
        // accepting A from [A, B] fails, the controller sends [A, B] again; against the old copy
        // this would look unchanged and A's row would stay gone.
        _requests = null;
        send(applicant);
    };
}
