/*
 * Draws one row of a guild's member list and keeps it up to date while it is shown. Init takes the
 * entry, picks the look, subscribes to the player's three sources of change and draws each part
 * once. After that the handlers redraw only the part that has changed. ResetPanel ends the
 * subscriptions, so each Init needs its ResetPanel before the row takes another player.
 */
using Kelvar;
using Kelvar.Engine;

namespace Social;

public sealed record GuildMemberEntryData(PlayerInfo PlayerInfo, Action<long, Action<Sprite>> OnGetIcon, Action OnOpenScoreTooltip);

/// <summary>The members of a guild, the best first.</summary>
public sealed class GuildMemberGroupPanel : ScrollableGroupPanel<GuildMemberEntryPanel, GuildMemberEntryData>;

/// <summary>One member: place, name and points, and whether they lead, are online or are muted.</summary>
public sealed partial class GuildMemberEntryPanel : ScrollableEntryPanel<GuildMemberEntryData>
{
    [Authored] private Label _alias;
    [Authored] private Label _tag;
    [Authored] private GameObject _rank;
    [Authored] private Label _playerRanking;
    [Authored] private Label _playerScore;
    [Authored] private GamerIconImage _gamerIcon;
    [Authored] private GameObject _online;
    [Authored] private GameObject _muted;
    [Authored] private Label _rankText;
    [Authored] private Picture _backgroundImage;
    [Authored] private Picture _rankImage;
    [Authored] private Picture _scoreImage;

    /// <summary>The player's own row stands out.</summary>
    [Authored] private Look _playerLook = new();
    [Authored] private Look _guildMemberLook = new();

    /// <summary>
    /// Worked out from Data at each use, because a row can be given another player.
    /// </summary>
    private bool IsPlayer => Data.PlayerInfo.AccountId == SocialManager.Services.GetAccountId();

    public override void Init(GuildMemberEntryData data, int index, Action callback)
    {
        base.Init(data, index, callback);
        var player = data.PlayerInfo;
        var look = IsPlayer ? _playerLook : _guildMemberLook;
        _backgroundImage.Art = look.Row;
        _rankImage.Art = look.Place;
        _scoreImage.Art = look.Cell;
        _tag.Color = look.TagColor;
        _rankText.Color = look.RankColor;
        _alias.Style = _playerRanking.Style = _playerScore.Style = look.Style;
        // The place comes from the position in the list, which starts at 0: index 0 shows 1. The
        // list must therefore arrive sorted.
        _playerRanking.Text = Numbers.Write($"{index + 1}");
        // Info, presence and chat state change separately, so each has its own handler. ResetPanel
        // has to remove the same three.
        player.OnChanged += Refresh;
        player.PresenceInfo.OnChanged += RefreshPresence;
        player.ChatInfo.OnChanged += RefreshMuted;
        // The events only tell of later changes, so the present state is drawn by hand here.
        Refresh();
        RefreshPresence(player.PresenceInfo.State);
        RefreshMuted(player.ChatInfo.IsMuted);
    }

    public override void ResetPanel()
    {
        // A row that was never filled has no Data and nothing to remove. Otherwise Data must still
        // be the entry given to Init, or the handlers would stay with the former player and keep
        // drawing on this row.
        if (Data?.PlayerInfo is { } player)
        {
            player.OnChanged -= Refresh;
            player.PresenceInfo.OnChanged -= RefreshPresence;
            player.ChatInfo.OnChanged -= RefreshMuted;
        }
    }

    public void OpenScoreTooltip() => Data.OnOpenScoreTooltip();

    private void Refresh()
    {
        // GamerInfo can be null. The row then shows an empty name and tag with the default icon,
        // and the next OnChanged draws it again.
        var (player, name) = (Data.PlayerInfo, Data.PlayerInfo.GamerInfo);
        _alias.Text = name?.Alias ?? "";
        _tag.Text = name?.Tag ?? "";
        _playerScore.Text = Numbers.Write(player.PlayerScore);
        // Without GuildMemberInfo the comparison is false, so the leader's mark stays hidden.
        _rank.Active = player.GuildMemberInfo?.Rank == Rank.Leader;
        _gamerIcon.Show(name?.IconId ?? PublicGamerInfo.DefaultIconId, Data.OnGetIcon);
    }

    /// <summary>
    /// The player's own row counts as online whatever the presence state says.
    /// </summary>
    private void RefreshPresence(PresenceState state) => _online.Active = state == PresenceState.Online || IsPlayer;

    private void RefreshMuted(bool isMuted) => _muted.Active = isMuted;

    /// <summary>The pictures and colours of a row.</summary>
    public sealed partial class Look
    {
        [Authored] public Sprite? Row { get; set; }
        [Authored] public Sprite? Place { get; set; }
        [Authored] public Sprite? Cell { get; set; }
        [Authored] public string Style { get; set; } = "value";
        [Authored] public Color TagColor { get; set; }
        [Authored] public Color RankColor { get; set; }
    }
}
