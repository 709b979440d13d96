/*
 * Makes up the rows of the guild browser and the groups that hold them. GuildBrowserPanel gives a
 * group its entries, and the group refills its rows only if they differ from the last ones. Each
 * row listens to its guild from Init to ResetPanel and redraws itself when that changes. Taps and
 * buttons go to the browser's callbacks carried in the entry.
 */
using Kelvar;
using Kelvar.Engine;

namespace Social;

/// <summary>One row of the browser.</summary>
/// <param name="Browser">Whom the row calls.</param>
/// <param name="ExpirationDateInMillis">0 for a suggestion.</param>
public sealed record GuildEntryPanelData(
    PublicGuildInfo Guild, GuildEntryType Type, GuildBrowserParameters Browser, long ExpirationDateInMillis = 0, GuildInvitationInfo? Invitation = null);

/// <summary>One of the browser's lists. Without entries it isn't there.</summary>
public sealed class GuildGroupPanel : ScrollableGroupPanel<GuildEntryPanel, GuildEntryPanelData>
{
    private List<GuildEntryPanelData> _shown = [];

    public void Show(List<GuildEntryPanelData> entries)
    {
        GameObject.Active = entries.Count > 0;
        // The panel builds new entries at each model change, but records compare by their members,
        // so an unchanged list keeps its rows. Changes within a guild reach the row through
        // OnChanged.
        if (!entries.SequenceEqual(_shown))
        {
            SetCallback(static entry => entry.Browser.OnGuildSelected(entry.Guild));
            Fill(_shown = entries);
        }
    }
}

/// <summary>A guild in the browser. It follows the guild's record, whose members and points may come later.</summary>
public sealed partial class GuildEntryPanel : ScrollableEntryPanel<GuildEntryPanelData>
{
    [Authored] private Picture _background;
    [Authored] private Sprite _plainArt;
    [Authored] private Sprite _invitedArt;
    [Authored] private GuildIconImage _icon;
    [Authored] private Label _alias;
    [Authored] private Label _members;
    [Authored] private Label _expiry;
    [Authored] private Label _score;
    [Authored] private Button _join;
    [Authored] private List<GameObject> _invitedParts = [];

    /// <summary>
    /// Whole hours are counted, rounded down: 5,400,000 ms left, or 90 minutes, give 1 hour and so
    /// 3600 seconds. Under an hour gives 0 seconds, and only a negative rest reads as expired.
    /// </summary>
    public static string ExpirationDateToHoursString(long expirationDateInMillis) => expirationDateInMillis - SocialUtil.Now is >= 0 and var left
        ? Localization.Format(GuildLocalizationKey.InviteExpirationTimer, StringUtil.GetDurationString(left / TimeSpan.MillisecondsPerHour * 3600))
        : Localization.Get(GuildLocalizationKey.InviteExpirationExpired);

    public override void Init(GuildEntryPanelData data, int index, Action callback)
    {
        base.Init(data, index, callback);
        _background.Art = data.Type == GuildEntryType.Invited ? _invitedArt : _plainArt;
        _invitedParts.ForEach(part => part.Active = data.Type == GuildEntryType.Invited);
        _expiry.Text = data.Type == GuildEntryType.Suggested ? "" : ExpirationDateToHoursString(data.ExpirationDateInMillis);
        data.Guild.OnChanged += Refresh;
        Refresh();
    }

    /// <summary>
    /// Pairs with the subscription in Init. Without it, a row that is given another entry would
    /// still be redrawn by its former guild.
    /// </summary>
    public override void ResetPanel() => Data?.Guild.OnChanged -= Refresh;

    public void OpenScoreTooltip() => Data.Browser.OnOpenTooltip();

    /// <summary>
    /// Only entries of type Invited carry an invitation, so joining and rejecting must be called
    /// from those rows alone.
    /// </summary>
    public void OnJoin() => Data.Browser.OnJoin(Data.Invitation!);

    public void OnReject() => Data.Browser.OnReject(Data.Invitation!);

    private void Refresh()
    {
        var guild = Data.Guild;
        // Until the members of an invited or requested guild are loaded, score and count stay
        // blank rather than show numbers that aren't known yet.
        var isKnown = Data.Type == GuildEntryType.Suggested || guild.Members != null;
        _alias.Text = guild.Alias;
        _score.Text = isKnown ? Numbers.Write(guild.GuildScore) : "";
        _members.Text = isKnown ? Localization.Format(GuildLocalizationKey.ProfileMembersCount, guild.MemberCount, GuildModel.MaxMemberCount) : "";
        _icon.Show(guild.IconId, Data.Browser.OnGetIcon);
        _join.Interactable = !guild.IsFull;
        _join.SetReason(GuildLocalizationKey.ErrorGuildInviteFullGuild);
    }
}
